import {
  parseJsonRecord,
  toBoolean,
  toOptionalId,
  toOptionalText,
  toRecordList,
} from '@/network/answer/fields';

/**
 * Prices of a position's take-profits and stop-losses (exits). Exits that close a part of the position are listed by id, those of
 * the whole position as "tp" and "sl".
 */
export type ExpectedExitPrices = Partial<Record<string, string>>;

/**
 * Parses the prices at which the server expects the exits to close. It also calculates them for exits that the user has set as a
 * profit or loss instead of a price. Undefined if the server omits the exits; exits without a known price are missing in the
 * result.
 */
export const parseExpectedExitPrices = (
  stored: unknown,
  toDisplayedPrice: (price: unknown) => string | undefined,
): ExpectedExitPrices | undefined => {
  if (stored === undefined) return undefined;
  const { profit_conf_list, loss_conf_list } = parseJsonRecord(stored);
  const pricesIn = (list: unknown, mode: 'tp' | 'sl') =>
    toRecordList(list).flatMap(({ id, is_from_v2, expected_price }) => {
      const price = Number(toOptionalText(expected_price)) > 0 ? toDisplayedPrice(expected_price) : undefined;
      // Despite its name, this field marks exits of the whole position.
      const isForWholePosition = toBoolean(is_from_v2);
      const key = isForWholePosition ? mode : toOptionalId(id);
      return price && key ? [[key, price] as const] : [];
    });
  return Object.fromEntries([...pricesIn(profit_conf_list, 'tp'), ...pricesIn(loss_conf_list, 'sl')]);
};
