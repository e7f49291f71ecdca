import { createHeroPreview } from '@/tv/ui/heroPreview';
import type { HeroModel } from './heroModel';

export const homePreview = createHeroPreview<HeroModel>();
