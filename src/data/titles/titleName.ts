import type { MovieCardDto } from '@/api/contracts/catalog';

/** Lists call their titles "EN - Low Tide (2024) 4K"; one that is known by its id has its real name. */
export const titleNameOf = ({ canonicalTitle, name }: Pick<MovieCardDto, 'canonicalTitle' | 'name'>) =>
  canonicalTitle || name;
