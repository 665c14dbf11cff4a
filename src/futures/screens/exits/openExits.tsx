import { firstValueFrom } from 'rxjs';
import { oppositeOf, type Sided } from '@/trade_api/orderTerms';
import { isNotFullFilledOrder } from '../../oneClick/figures';
import { $st, useStr } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { Outdated } from '@/component/change/checks';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { isOrderGone } from '@/trade_api/submit/orderGone';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import type { FuturesPosition } from '../../account/customAsset';
import { readPosition } from '../../account/livePosition';
import { useFuturesSymbolTradeInfo } from '../../account/symbolSettings';
import {
  asCounted,
  atPrice,
  type Exit,
  type Exits,
  type Holding,
  isLate,
  isReached,
  isSet,
  noExits,
  priceOf,
} from '../../exits/exit';
import { exitsInWork, replaceByHand } from '../../exits/replaceByHand';
import { exitOf, type Target } from '../../exits/setByHand';
import { cancelPart, setOneClick, setPart } from '../../exits/setOneClick';
import { partExitsOf, wholeExitsOf } from '../../exits/shownExits';
import { useFuturesTPSLConfig } from '../../exits/tpslConfig';
import {
  type Opening,
  useOneClickHolding,
  useOpeningHolding,
  useOrderHolding,
  usePositionHolding,
} from '../../exits/useHolding';
import type { OneClickPosition } from '../../oneClick/OneClickPosition';
import { queryPrice } from '../../open/stillAsSeen';
import { askForTradeTerms } from '../../open/useFutureTradeParams';
import { oneClickInWork } from '../../oneClick/oneClickInWork';
import { type CustomFuturesOrder, useCustomOrders } from '../../orders/customOrders';
import { refreshTriggers, useExitsOfPosition, useTPSLByOrderId } from '../../orders/liveTriggers';
import { readOpenOrder } from '../../orders/stillOpen';
import { useOrderLiquidation } from '../../orders/useOrderLiquidation';
import type { OneClickOrderMode } from '../../terms/oneClick';
import { type OneClickFormProps, openOneClickSheet } from '../pieces/oneClickSheet';
import { useAdvisedSlippage } from '../pieces/SlippageRow';
import { openPositionSheet, type PositionFormProps } from '../pieces/positionSheet';
import { WaitingList } from '../pieces/WaitingList';
import { cancelExit, cancelGuard } from './cancelExit';
import { ExitForm, type Sent } from './ExitForm';
import { HowByHand } from './HowByHand';
import { HowOneClick, useUsualSlippage } from './HowOneClick';

// The sheets that set what closes a position, by what they are for.

const isGone = (end: End): boolean => end.end === 'refused' && isOrderGone(end.error);

/** What the price has reached while its user was asked would close the position at once. */
const checkUnreached = async (exits: readonly Exit[], holding: Holding) => {
  const { symbol, isLong, isOrdered } = holding;
  if (isOrdered) return;
  const isFired = async (exit: Exit) => {
    const price = await firstValueFrom(queryPrice(symbol, exit.watched));
    return price !== undefined && isReached(exit.mode, isLong, priceOf(exit, holding), price);
  };
  if ((await Promise.all(exits.filter(isSet).map(isFired))).includes(true)) throw new Outdated();
};

interface ByHandProps {
  target: Target;
  /** Nothing while it can't be told what an exit would bring. */
  holding?: Holding;
  /** What is set; nothing while that can't be told: a second stop would close as much again. */
  known?: readonly (Exit | undefined)[];
  held: () => Promise<SafeDecimal>;
  onDone: () => void;
}

const ExitsByHand = ({ target, holding, known, held, onDone }: ByHandProps) => {
  const tooNear = useFuturesTPSLConfig(target.symbol)?.warningOffsetLimit;
  const begin = {
    tp: useAppPreferences('tpPriceType'),
    sl: useAppPreferences('slPriceType'),
  };
  if (!known || !holding)
    return (
      <SheetFrame title={$st('exits_title')} onClose={onDone}>
        <WaitingList
          onRetry={() => {
            refreshTriggers();
            askForTradeTerms(target.symbol);
          }}
        />
      </SheetFrame>
    );
  const send = async (exits: Exit[]): Promise<Sent> => {
    const end = await replaceByHand(
      target,
      exits.filter(isSet).map((exit) => atPrice(exit, holding)),
      {
        held,
        confirm: exits.some((exit) => isLate(exit, holding, tooNear))
          ? async ({ ask }) => {
              await ask(
                AlertOb({
                  title: $st('futures_sl_liquid_price_warning_title'),
                  content: $st('futures_sl_liquid_price_warning_content'),
                  cancelText: $st('futures_sl_liquid_price_warning_cancel'),
                  okText: $st('futures_sl_liquid_price_warning_continue'),
                }),
              );
              await checkUnreached(exits, holding);
            }
          : undefined,
      },
    );
    return { set: end.end === 'accepted' ? end.reply : [], isGone: isGone(end) };
  };
  return (
    <ExitForm
      holding={holding}
      How={HowByHand}
      hasQuantity
      begin={[
        { ...noExits[0], watched: begin.tp },
        { ...noExits[1], watched: begin.sl },
      ]}
      known={known.filter((exit) => exit !== undefined)}
      thing={exitsInWork(target.positionId ?? target.orderId ?? '')}
      onSend={send}
      onCancel={({ id = '' }) => void cancelExit({ trigger_id: id, symbol: target.symbol })}
      onDone={onDone}
    />
  );
};

const PositionExits = ({ position, onDone }: PositionFormProps) => {
  const { position_id: positionId, position_side: positionSide, symbol } = position;
  const { isKnown, tpOrders, slOrders } = useExitsOfPosition(positionId);
  return (
    <ExitsByHand
      target={{ symbol, positionSide, positionId }}
      holding={usePositionHolding(position)}
      known={isKnown ? [...tpOrders, ...slOrders].map(exitOf) : undefined}
      held={async () => {
        const held = await readPosition(positionId);
        if (!held) throw { code: 'POSITION_CLOSED', message: $st('position_gone') };
        return new SafeDecimal(held.positionQuantity).abs();
      }}
      onDone={onDone}
    />
  );
};

export const openExitSheet = (position: FuturesPosition) => openPositionSheet(position, PositionExits, '90%');

interface OrderProps {
  order: CustomFuturesOrder & Sided;
  onDone: () => void;
}

const OrderExits = ({ order, onDone }: OrderProps) => {
  const { id: orderId, symbol, side, amount: quantity, price } = order;
  const { isKnown, tpOrder, slOrder } = useTPSLByOrderId(orderId);
  const leverage = useFuturesSymbolTradeInfo(symbol)?.leverage;
  const holding = useOrderHolding({
    symbol,
    side,
    quantity,
    investSide: 'base',
    leverage: leverage ?? 1,
    price,
    liquidation: useOrderLiquidation(order),
  });
  return (
    <ExitsByHand
      target={{ symbol, positionSide: side === 'BUY' ? 'LONG' : 'SHORT', orderId }}
      holding={leverage ? holding : undefined}
      known={isKnown ? [tpOrder && exitOf(tpOrder), slOrder && exitOf(slOrder)] : undefined}
      held={async () => new SafeDecimal((await readOpenOrder(order)).amount)}
      onDone={onDone}
    />
  );
};

/** Follows the order while it is open: once it has filled, its position is what can be closed. */
const OrderExitSheet = ({ order: shown, onDone }: OrderProps) => {
  const st = useStr();
  const orders = useCustomOrders();
  const order = orders ? orders.find(({ id }) => id === shown.id) : shown;
  const { side, position_side } = shown;
  if (order) return <OrderExits order={{ ...order, side, position_side }} onDone={onDone} />;
  return (
    <SheetFrame title={st('exits_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('orders_gone')}
    </SheetFrame>
  );
};

/** Sets what closes the position that an order will open. */
export const openOrderExitSheet = (order: OrderProps['order']) => {
  const close = openSheet(<OrderExitSheet order={order} onDone={() => close()} />, ['90%']);
};

const OneClickExits = ({ order, onDone }: OneClickFormProps) => {
  const advisedSlippage = useAdvisedSlippage(order, order.side);
  const holding = { ...useOneClickHolding(order), advisedSlippage };
  return (
    <ExitForm
      holding={holding}
      How={HowOneClick}
      begin={useUsualSlippage(wholeExitsOf(order), advisedSlippage)}
      thing={oneClickInWork(order.hm_order_id)}
      onSend={async (exits) => {
        const counted = exits.map((exit) => asCounted(exit, holding));
        const { end } = await setOneClick(order, counted, tellEnd($st('exits_done')));
        return { set: end === 'accepted' ? exits.map(({ mode }) => mode) : [] };
      }}
      onDone={onDone}
    />
  );
};

/** Changes what closes an open one-click position. One that is still being opened keeps what it was ordered with. */
export const openExitsOfPosition = (order: OneClickPosition) =>
  isNotFullFilledOrder(order)
    ? toast($st('sf_order_limit_partial_tpsl_disable_set'))
    : openOneClickSheet(order, OneClickExits, '90%');

const PartExits = ({ order, onDone }: OneClickFormProps) => {
  const advisedSlippage = useAdvisedSlippage(order, order.side);
  const holding = { ...useOneClickHolding(order), advisedSlippage };
  return (
    <ExitForm
      title={$st('one_click_parts')}
      holding={holding}
      How={HowOneClick}
      hasQuantity
      begin={useUsualSlippage(noExits, advisedSlippage)}
      known={partExitsOf(order)}
      thing={oneClickInWork(order.hm_order_id)}
      onSend={async (exits) => {
        const ends: End[] = [];
        for (const exit of exits)
          ends.push(await setPart(order, asCounted(exit, holding), tellEnd($st('exits_done'))));
        return {
          set: exits.flatMap(({ mode }, i) => (ends[i]?.end === 'accepted' ? mode : [])),
          isGone: ends.some(isGone),
        };
      }}
      onCancel={({ id = '' }) =>
        void cancelGuard(() => cancelPart(order, id, tellOrder($st('cancel_order_by_single_success'))))
      }
      onDone={onDone}
    />
  );
};

/** Take-profits and stop-losses that each close a part of a position. */
export const openPartExits = (order: OneClickPosition) => openOneClickSheet(order, PartExits, '90%');

interface OpeningProps extends Opening {
  orderMode: OneClickOrderMode;
  exits?: Exits;
  /** Takes what was changed. */
  onEnter: (exits: readonly Exit[]) => void;
}

const OpeningExits = ({ exits, onEnter, onDone, ...opening }: OpeningProps & { onDone: () => void }) => {
  const { symbol, side } = opening;
  const isTurned = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  const advisedSlippage = useAdvisedSlippage(symbol, isTurned ? oppositeOf(side) : side);
  return (
    <ExitForm
      holding={{ ...useOpeningHolding(opening), advisedSlippage }}
      How={HowOneClick}
      begin={useUsualSlippage(exits ?? noExits, advisedSlippage)}
      thing=""
      onSend={async (chosen) => {
        onEnter(chosen);
        return { set: chosen.map(({ mode }) => mode) };
      }}
      onDone={onDone}
    />
  );
};

/** Sets what will close a one-click position that is about to be opened. One that waits needs its price first. */
export const openExitsOfOpening = (opening: OpeningProps) => {
  const { orderMode, triggerPrice } = opening;
  const isAtMarket = orderMode === 'Market' || orderMode === 'OneClick';
  if (!isAtMarket && !Number(triggerPrice))
    return toast($st(orderMode === 'Limit' ? 'sf_limit_price_required' : 'sf_trigger_price_required'));
  const close = openSheet(<OpeningExits {...opening} onDone={() => close()} />, ['90%']);
};
