// Converts the stops of one-click positions between the formats of requests and records.
//
// Stops of the whole position have this format, which is also the one in which stops are stored:
//   { mode: 'simple_price', details: [{ value: '60000' }], slippage: '0.01' }
//   { mode: 'simple_trailing', trailing: { draw_down: '0.01', trigger_rate: '0.05' } }
// Stops of parts are flat, and have the quantity to close in `amount`:
//   { mode: 'simple_price', value: '60000', amount: '0.5' }
//   { mode: 'simple_trailing', value: '0.01', trigger_rate: '0.05', amount: '0.5' }

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { parseMoney, roundDown } from '../../money';

/** Parses take-profit and stop-loss of the whole position, which requests contain as an object or as JSON text. */
export const parsePositionStops = (value: unknown): JsonObject => {
  if (isJsonObject(value)) return value;
  if (typeof value !== 'string' || !value) return {};
  try {
    const settings: unknown = JSON.parse(value);
    return isJsonObject(settings) ? settings : {};
  } catch {
    throw new RejectedRequestError(-3003, 'unreadable stops');
  }
};

/** Parses the stop of a part. */
export const parsePartialStop = (body: JsonObject, { amountDecimals }: Pair): JsonObject => {
  const { mode, value, trigger_rate, amount, slippage, is_ai_slippage } = body;
  if (!parseMoney(value) || !roundDown(parseMoney(amount) ?? 0n, amountDecimals))
    throw new RejectedRequestError(-3003, 'invalid stop');
  return {
    mode,
    amount,
    slippage,
    is_ai_slippage,
    ...(mode === 'simple_trailing'
      ? { trailing: { draw_down: value, trigger_rate } }
      : { details: [{ value }] }),
  };
};

/** Converts stored settings to the flat format. */
export const toFlatSettings = ({ details, trailing, ...settings }: JsonObject): JsonObject => {
  const [detail] = jsonObjectsIn(details);
  const { draw_down: value = detail?.value, trigger_rate } = isJsonObject(trailing) ? trailing : {};
  return { ...settings, value, trigger_rate };
};
