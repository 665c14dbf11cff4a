/*
 * Builds the address for display in a fixed order, and drops empty parts, so that neither blank
 * lines nor stray spaces remain.
 */
import { countryName } from '@/account/regions/countryName';
import type { Translate } from '@/base/texts/translate';
import type { Delivery } from '@/card/terms';
import { countryOf } from './countryOf';

/** Lines of a postal address below the name. */
export const addressLines = (
  { street, house_number, post_code, city, region, contact_number }: Delivery,
  st: Translate,
): string[] => {
  // A region that matches no country is shown as it was stored.
  const country = countryOf(region);
  return [
    [street, house_number].filter(Boolean).join(' '),
    [post_code, city].filter(Boolean).join(' '),
    country ? countryName(country, st) : region,
    contact_number,
  ].filter(Boolean);
};
