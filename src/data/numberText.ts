import type { TFunction } from 'i18next';

/** Like 1.25, or 1,25 where that is how it is written. */
export const numberText = (number: number | string, t: TFunction) =>
  `${number}`.replace('.', t('common.decimalPoint'));

/** What a title is given out of ten. */
export const ratingText = (rating: number, t: TFunction) => numberText(rating.toFixed(1), t);
