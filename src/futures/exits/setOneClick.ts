import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Data } from '@/trade_api/orders/fields';
import { orderGone } from '@/trade_api/submit/orderGone';
import { shownPartExit, type SimpleFuturesOrder, transferOrderAPIToUI } from '../oneClick/oneClickOrder';
import { findOnce, followed, oneClickInWork } from '../oneClick/positionChanges';
import { SimpleFuturesAPI } from '../oneClick/SimpleFuturesAPI';
import { heldBy, SimpleFuturesUtils } from '../oneClick/SimpleFuturesUtils';
import { type Exit, type ExitMode, isSet } from './exit';
import { shownQuantityOf, tradedQuantityOf } from './partQuantity';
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
export const sideOf = (exit: Exit): TPOrSLParams => {
  const { by, value, from, quantity: amount, slippage, isAdvised = false } = exit;
  if (!isSet(exit)) return {};
  const told = (typed: string) => new SafeDecimal(typed).times(unitOf(exit)).toFixed();
  const trailing = { draw_down: told(value), ...(Number(from) > 0 && { trigger_rate: told(from ?? '') }) };
  return {
    mode: modes[by],
    ...(by === 'trailing' ? { trailing } : { details: [{ value: told(value) }] }),
    ...(amount && { amount }),
    ...(Number(slippage) > 0 && { slippage, is_ai_slippage: isAdvised }),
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
    ...(side.slippage && { slippage: side.slippage, isAdvised: side.is_ai_slippage }),
  };
};

/** Those of a new position, as its order carries them. */
export const sidesOf = (exits: readonly Exit[]): TPSLParams =>
  Object.fromEntries(exits.map((exit) => [sides[exit.mode], sideOf(exit)]));

/** The way back. */
export const exitsOfSides = ({ profit, loss }: TPSLParams = {}): readonly [tp: Exit, sl: Exit] => [
  exitOfSide('tp', profit),
  exitOfSide('sl', loss),
];

/** As the user sees it. Its price is turned over already. */
const shownOf = (order: SimpleFuturesOrder, exit: Exit): Exit => {
  const { quantity, by, value } = exit;
  const held = heldBy(order).abs();
  if (!quantity || held.isZero()) return exit;
  // The service counts what the whole position brings: the part has its share of that.
  const share = () =>
    new SafeDecimal(value)
      .times(quantity)
      .div(held)
      .toDecimalPlaces(getFuturesCoinPrecision(order.quote), SafeDecimal.ROUND_HALF_UP);
  return {
    ...exit,
    ...(by === 'amount' && { value: share().toFixed() }),
    quantity: shownQuantityOf(order, quantity),
  };
};

/** As the pair is traded: coin-margined ones at 1 ÷ the price that the user knows. */
const tradedOf = (order: SimpleFuturesOrder, exit: Exit): Exit => {
  const { base, quote, symbolMode } = order;
  const { by, value, quantity } = exit;
  const turned = () =>
    parseInputPriceToReal(value, tradedDecimals(SymbolDataProvider.getSymbol(base, quote)), symbolMode);
  return {
    ...exit,
    ...(by === 'price' && symbolMode === GridFuturesMode.coin_m && { value: turned() ?? '' }),
    ...(quantity && { quantity: tradedQuantityOf(order, quantity) }),
  };
};

/** What closes the whole position. */
export const wholeExitsOf = (order: SimpleFuturesOrder): readonly [tp: Exit, sl: Exit] => {
  const [tp, sl] = exitsOfSides(order.tp_sl_params_for_ui);
  return [{ ...shownOf(order, tp), hasBegun: order.is_triggered_trailing }, shownOf(order, sl)];
};

/** As the service lists them. Those of the whole position are there too, under a mark. */
const partsOf = ({ tp_sl_params_for_ui_v3: lists }: SimpleFuturesOrder) =>
  [...(lists?.profit_conf_list ?? []), ...(lists?.loss_conf_list ?? [])].filter(
    ({ is_from_v2 }) => !is_from_v2,
  );

/** The exits of parts. */
export const partExitsOf = (order: SimpleFuturesOrder): Exit[] =>
  partsOf(order).map((part) => ({
    ...shownOf(order, exitOfSide(part.conf_type === 'profit' ? 'tp' : 'sl', convertTPOrSLParamsV3ToV2(part))),
    id: part.id,
  }));

const readOrder = async (hm_order_id: string) =>
  transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder({ hm_order_id })));

/** Sets what closes a whole position. A mode that isn't given stays as it is, and an empty exit is taken away. */
export const setOneClick = (
  order: SimpleFuturesOrder,
  exits: readonly Exit[],
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> => {
  const { hm_order_id: orderId } = order;
  return change({
    thing: oneClickInWork(orderId),
    what: 'exits',
    choice: sidesOf(exits.map((exit) => tradedOf(order, exit))),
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

/** Sets what closes a part of a position, or all that is held now; with an id, in the place of that one. */
export const setPart = (
  order: SimpleFuturesOrder,
  exit: Exit,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> => {
  const { hm_order_id: orderId } = order;
  const {
    details,
    trailing,
    amount = heldBy(order).abs().toFixed(),
    slippage = '0',
    is_ai_slippage = false,
  } = sideOf(tradedOf(order, exit));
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
    steps: async (chosen, { send }) => {
      const { id } = exit;
      // One that has fired has closed its part: a new one in its place would close as much again.
      if (id && !partsOf(await readOrder(orderId)).some((part) => part.id === id)) throw orderGone();
      return send(
        (once) =>
          id
            ? SimpleFuturesAPI.editPartExit(orderId, { ...chosen, id }, once)
            : SimpleFuturesAPI.addPartExit(orderId, chosen, once),
        findOnce(orderId, (now) =>
          partsOf(now).some(
            (known) =>
              known.conf_type === chosen.conf_type &&
              Number(known.value) === Number(shownPartExit(order, chosen).value) &&
              Number(known.amount) === Number(amount),
          ),
        ),
      );
    },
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
        findOnce(hm_order_id, (order) => partsOf(order).every((known) => known.id !== exitId)),
      ),
    tell: followed(tell),
  });
