import type { Translate } from '@/base/texts/translate';
import type { EarnProduct } from '../terms';

/** For how long money stays in a product. */
export const termText = ({ lock_days: days }: EarnProduct, $st: Translate): string =>
  days > 0 ? $st('earn_term_days', { days }) : $st('earn_term_free');
