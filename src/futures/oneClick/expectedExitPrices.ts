import {
  parseJsonRecord,
  toBoolean,
  toOptionalId,
  toOptionalText,
  toRecordList,
} from '@/network/answer/fields';

/** By id, or "tp" and "sl" for the exits of the whole position. */
export type ExpectedExitPrices = Partial<Record<string, string>>;

/**
 * Parses the prices at which the server expects exits to close. It calculates them for exits by profit, too. Undefined if the
 * server omits the exits; exits without a known price are missing in the result.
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
      const key = toBoolean(is_from_v2) ? mode : toOptionalId(id);
      return price && key ? [[key, price] as const] : [];
    });
  return Object.fromEntries([...pricesIn(profit_conf_list, 'tp'), ...pricesIn(loss_conf_list, 'sl')]);
};
