import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Data } from '@/trade_api/orders/fields';
import { type SimpleFuturesOrder, transferOrderAPIToUI } from '../oneClick/oneClickOrder';
import { findOnce, followed, oneClickInWork } from '../oneClick/positionChanges';
import { SimpleFuturesAPI } from '../oneClick/SimpleFuturesAPI';
import { SimpleFuturesUtils } from '../oneClick/SimpleFuturesUtils';
import { type Exit, type ExitMode, isSet } from './exit';
import {
  getAPITPSLParamsStr,
  type TPOrSLParams,
  type TPSLParams,
  convertTPOrSLParamsV3ToV2,
} from '../oneClick/TPSLParams';

// Exits of one-click positions: one of each mode for the whole, and any number for parts.

const modes = {
  price: 'simple_price',
  percent: 'simple_rate',
  amount: 'simple_amount',
  trailing: 'simple_trailing',
} as const;
const sides = { tp: 'profit', sl: 'loss' } as const;

/** Returns travel as parts of 1, and a loss below 0. */
const unitOf = ({ mode, by }: Pick<Exit, 'mode' | 'by'>): number => {
  if (by === 'price') return 1;
  return (by === 'amount' ? 1 : 0.01) * (mode === 'sl' && by !== 'trailing' ? -1 : 1);
};

/** An exit as the service keeps it. */
export const sideOf = (exit: Exit, advised?: string): TPOrSLParams => {
  const { by, value, from, quantity: amount, slippage } = exit;
  if (!isSet(exit)) return {};
  const told = (typed: string) => new SafeDecimal(typed).times(unitOf(exit)).toFixed();
  const trailing = { draw_down: told(value), ...(Number(from) > 0 && { trigger_rate: told(from ?? '') }) };
  return {
    mode: modes[by],
    ...(by === 'trailing' ? { trailing } : { details: [{ value: told(value) }] }),
    ...(amount && { amount }),
    ...(Number(slippage) && { slippage, is_ai_slippage: Number(slippage) === Number(advised) }),
  };
};

/** The way back. */
export const exitOfSide = (mode: ExitMode, side: TPOrSLParams = {}): Exit => {
  const by =
    (['percent', 'amount', 'trailing'] as const).find((name) => modes[name] === side.mode) ?? 'price';
  const typed = (value = '') => value && new SafeDecimal(value).div(unitOf({ mode, by })).toFixed();
  const { draw_down, trigger_rate } = side.trailing ?? {};
  return {
    mode,
    by,
    value: typed(by === 'trailing' ? draw_down : side.details?.[0]?.value),
    ...(trigger_rate && { from: typed(trigger_rate) }),
    ...(side.amount && { quantity: side.amount }),
    ...(side.slippage && { slippage: side.slippage }),
  };
};

/** What closes the whole position, as the user sees it. */
export const exitsOf = ({
  tp_sl_params_for_ui: set,
  is_triggered_trailing: hasBegun,
}: Pick<SimpleFuturesOrder, 'tp_sl_params_for_ui' | 'is_triggered_trailing'>): readonly [
  tp: Exit,
  sl: Exit,
] => [{ ...exitOfSide('tp', set?.profit), hasBegun }, exitOfSide('sl', set?.loss)];

/** Those of a new position, as its order carries them. */
export const sidesOf = (exits: readonly Exit[], advised?: string): TPSLParams =>
  Object.fromEntries(exits.map((exit) => [sides[exit.mode], sideOf(exit, advised)]));

/** The exits of parts. Those of the whole position are listed with them, under a mark. */
export const partExitsOf = ({ tp_sl_params_for_ui_v3: lists }: SimpleFuturesOrder): Exit[] =>
  [...(lists?.profit_conf_list ?? []), ...(lists?.loss_conf_list ?? [])]
    .filter(({ is_from_v2 }) => !is_from_v2)
    .map((part) => ({
      ...exitOfSide(part.conf_type === 'profit' ? 'tp' : 'sl', convertTPOrSLParamsV3ToV2(part)),
      id: part.id,
    }));

/** In the pair's own prices: coin-margined pairs are shown turned over. */
const realOf = ({ base, quote, symbolMode }: SimpleFuturesOrder, exit: Exit): Exit => {
  if (symbolMode !== GridFuturesMode.coin_m || exit.by !== 'price') return exit;
  const decimals = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
  return { ...exit, value: String(parseInputPriceToReal(exit.value, decimals, symbolMode) ?? '') };
};

const readOrder = async (hm_order_id: string) =>
  transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder({ hm_order_id })));

/** Sets what closes a whole position. A mode that isn't given stays as it is, and an empty exit is taken away. */
export const setOneClick = (
  order: SimpleFuturesOrder,
  exits: readonly Exit[],
  tell: (end: End<Data>) => void = tellEnd(),
  advised?: string,
): Promise<End<Data>> => {
  const { hm_order_id: orderId } = order;
  return change({
    thing: oneClickInWork(orderId),
    what: 'exits',
    choice: sidesOf(
      exits.map((exit) => realOf(order, exit)),
      advised,
    ),
    steps: async (chosen, { send }) => {
      // The server replaces both at once.
      const now = await readOrder(orderId);
      if (SimpleFuturesUtils.isHistoryOrder(now))
        throw { code: 'ONE_CLICK_ENDED', message: $st('one_click_ended') };
      const tpsl = { ...now.tp_sl_params, ...chosen };
      const isDone = ({ tp_sl_params = {} }: SimpleFuturesOrder) =>
        getAPITPSLParamsStr(tp_sl_params) === getAPITPSLParamsStr(tpsl);
      return send((once) => SimpleFuturesAPI.editTPSL({ orderId, tpsl }, once), findOnce(orderId, isDone));
    },
    tell: followed(tell),
  });
};

/** Sets what closes a part of a position; with an id, in the place of that one. */
export const setPart = (
  order: SimpleFuturesOrder,
  exit: Exit,
  tell: (end: End<Data>) => void = tellEnd(),
  advised?: string,
): Promise<End<Data>> => {
  const { hm_order_id: orderId } = order;
  const {
    details,
    trailing,
    amount,
    slippage = '0',
    is_ai_slippage = false,
  } = sideOf(realOf(order, exit), advised);
  return change({
    thing: oneClickInWork(orderId),
    what: 'partExit',
    choice: {
      conf_type: sides[exit.mode],
      mode: modes[exit.by],
      value: trailing?.draw_down ?? details?.[0]?.value ?? '',
      ...(trailing && { trigger_rate: trailing.trigger_rate ?? '0' }),
      amount,
      slippage,
      is_ai_slippage,
    },
    steps: (chosen, { send }) =>
      send(
        (once) =>
          exit.id
            ? SimpleFuturesAPI.editPartExit(orderId, { ...chosen, id: exit.id }, once)
            : SimpleFuturesAPI.addPartExit(orderId, chosen, once),
        findOnce(orderId, (now) =>
          partExitsOf(now).some(
            (known) =>
              known.mode === exit.mode &&
              Number(known.value) === Number(exit.value) &&
              Number(known.quantity) === Number(amount),
          ),
        ),
      ),
    tell: followed(tell),
  });
};

export const cancelPart = (
  { hm_order_id }: SimpleFuturesOrder,
  id: string,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelPartExit',
    choice: id,
    steps: (exitId, { send }) =>
      send(
        (once) => SimpleFuturesAPI.cancelPartExit(hm_order_id, exitId, once),
        findOnce(hm_order_id, (order) => partExitsOf(order).every((known) => known.id !== exitId)),
      ),
    tell: followed(tell),
  });
