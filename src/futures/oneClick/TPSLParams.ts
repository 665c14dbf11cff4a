import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/randomId';
import { recordsOf, textOf } from '@/trade_api/orders/fields';
import { SimpleFutures, type TPSLMode } from '../terms/oneClick';

/** A take-profit or a stop-loss. What closes with a loss has a rate or an amount below 0. */
export interface TPOrSLParams {
  mode?: TPSLMode;
  /** Its only entry: a part of the invest (0.1 is 10 %), a price, or an amount in the quote coin. */
  details?: { value: string }[];
  /** How far the price must turn to close, and from which return on it is watched; parts of 1. */
  trailing?: { draw_down?: string; trigger_rate?: string };
  /** The quantity to close; all when missing. */
  amount?: string;
  slippage?: string;
  /** The slippage is the one that the exchange recommends. */
  is_ai_slippage?: boolean;
}

export interface TPSLParams {
  profit?: TPOrSLParams;
  loss?: TPOrSLParams;
  version?: string;
}

/** One of several that an order may have. */
export interface TPOrSLParamsV3 {
  id: string;
  conf_type: 'profit' | 'loss';
  mode: TPSLMode;
  value: string;
  amount: string;
  slippage: string;
  is_ai_slippage: boolean;
  /** "0" when it isn't known. */
  expected_price: string;
  is_from_v2: boolean;
  trigger_rate?: string;
}

const sideNames = ['profit', 'loss'] as const;

/** Settings as the server or the phone keeps them: a record, or its text. */
export const parseStoredTPSL = (stored: unknown): TPSLParams | undefined => {
  const params = typeof stored === 'string' ? parseStored<unknown>(stored) : stored;
  if (!isRecord(params)) return undefined;
  const isReadable = sideNames.every((name) => params[name] === undefined || isRecord(params[name]));
  return isReadable ? params : undefined;
};

const modes = Object.values(SimpleFutures.TPSLMode);

/** The settings of a list, as the server tells them. */
export const readTPSLItems = (list: unknown, conf_type: 'profit' | 'loss'): TPOrSLParamsV3[] =>
  recordsOf(list).flatMap((item) => {
    const text = (name: string) => textOf(item[name]) ?? '0';
    const mode = modes.find((name) => name === item.mode);
    if (!mode) return [];
    return {
      id: text('id'),
      conf_type,
      mode,
      value: text('value'),
      amount: text('amount'),
      slippage: text('slippage'),
      is_ai_slippage: item.is_ai_slippage === true,
      expected_price: text('expected_price'),
      is_from_v2: item.is_from_v2 === true,
      ...(mode === 'simple_trailing' && { trigger_rate: text('trigger_rate') }),
    };
  });

export const tpslValueShortcut = (side?: TPOrSLParams): string | undefined => side?.details?.[0]?.value;

/** What the user has set: the turn of a trailing one, or the value of any other. */
export const settingOf = (side?: TPOrSLParams): string | undefined =>
  (side?.mode === 'simple_trailing' ? side.trailing?.draw_down : tpslValueShortcut(side)) || undefined;

export const isValidTPOrSL = (side?: TPOrSLParams): side is TPOrSLParams & { mode: TPSLMode } =>
  side?.mode !== undefined && settingOf(side) !== undefined;

/** A trailing one that starts at once names no rate. */
const withoutEmptyRate = (side: TPOrSLParams): TPOrSLParams => {
  const { draw_down, trigger_rate } = side.trailing ?? {};
  return draw_down && !trigger_rate ? { ...side, trailing: { draw_down } } : side;
};

/** The settings as requests carry them; empty when nothing is set. */
export const getAPITPSLParamsStr = ({ profit, loss, version: _version, ...rest }: TPSLParams): string => {
  if (!isValidTPOrSL(profit) && !isValidTPOrSL(loss)) return '';
  return JSON.stringify({
    ...rest,
    ...(isValidTPOrSL(profit) && { profit: withoutEmptyRate(profit) }),
    ...(isValidTPOrSL(loss) && { loss: withoutEmptyRate(loss) }),
    version: 'v2',
  });
};

interface Context {
  id?: string;
  positionQty?: string;
  /** Where the order reaches a return or a profit. */
  expectedPrice?: (side: TPOrSLParams) => string;
}

export const toTPOrSLParamsV3 = (
  side: TPOrSLParams | undefined,
  conf_type: 'profit' | 'loss',
  { id, positionQty, expectedPrice }: Context = {},
): TPOrSLParamsV3 | undefined => {
  const value = settingOf(side);
  if (!side?.mode || value === undefined) return undefined;
  const isTrailing = side.mode === 'simple_trailing';
  const priceOf = () => (side.mode === 'simple_price' ? value : (expectedPrice?.(side) ?? '0'));
  return {
    // No server gives ids with this beginning.
    id: id ?? `temp_${randomId()}`,
    conf_type,
    mode: side.mode,
    value,
    amount: side.amount || positionQty || '0',
    slippage: side.slippage ?? '0',
    is_ai_slippage: side.is_ai_slippage ?? false,
    expected_price: isTrailing ? '0' : priceOf(),
    is_from_v2: true,
    ...(isTrailing && { trigger_rate: side.trailing?.trigger_rate || '0' }),
  };
};

export const convertTPSLParamsToV3 = ({ profit, loss }: TPSLParams) => ({
  tp_v3: toTPOrSLParamsV3(profit, 'profit'),
  sl_v3: toTPOrSLParamsV3(loss, 'loss'),
});

export const convertTPOrSLParamsV3ToV2 = (item: TPOrSLParamsV3): TPOrSLParams => {
  const { mode, slippage, is_ai_slippage, amount, value, trigger_rate } = item;
  return {
    mode,
    slippage,
    is_ai_slippage,
    amount,
    ...(mode === 'simple_trailing'
      ? { trailing: { draw_down: value, trigger_rate } }
      : { details: [{ value }] }),
  };
};
