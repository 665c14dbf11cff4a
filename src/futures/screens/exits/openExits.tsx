import { firstValueFrom } from 'rxjs';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { useFormKey } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ChangeTools } from '@/change/tools';
import { AlertOb } from '@/component/alert/AlertOb';
import { FormScope } from '@/component/form/FormScope';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { fetchPosition, positionClosedError } from '@/futures/account/livePosition';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import {
  type Exit,
  exitPriceOf,
  type PositionToExit,
  isExitSet,
  limitToOpenPosition,
  noExits,
  toPriceExit,
} from '@/futures/exits/exit';
import { type ExitTarget, exitTargetOf, toExit } from '@/futures/exits/exitOrders';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import { isCloseToLiquidation } from '@/futures/exits/liquidationChecks';
import { useOrderPositionToExit, useManualPositionToExit } from '@/futures/exits/manualPositionToExit';
import { exitsLockKey, replaceManualExits } from '@/futures/exits/replaceManualExits';
import { useFuturesTPSLConfig } from '@/futures/exits/tpslConfig';
import { closedQuantityOf, openableQuantityOf } from '@/futures/open/manual/affectedPositions';
import { refetchTradeTerms } from '@/futures/open/useFutureTradeParams';
import { type CustomFuturesOrder, refreshCustomOrders, useCustomOrders } from '@/futures/orders/customOrders';
import { refreshTriggers, useExitsOfPosition, useTPSLByOrderId } from '@/futures/orders/liveTriggers';
import { fetchOpenOrder } from '@/futures/orders/requireOpenOrders';
import { useOrderLiquidation } from '@/futures/orders/useOrderLiquidation';
import { queryPrice } from '@/futures/pair/queryPrice';
import { openPositionSheet, type PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { wasOrderGone } from '@/order/submit/orderGoneError';
import type { WithoutUnknowns } from '@/order/terms';
import { cancelExit } from './cancelExit';
import { ExitForm, type SendResult } from './ExitForm';
import { ManualExitOptions } from './ManualExitOptions';
import { UnknownPosition } from './UnknownPosition';

// Sheets for the take-profit and stop-loss of manual positions and orders.

/** Throws if the price has reached an exit during the confirmation: the exit would close the position at once. */
const checkUnreached = async (exits: readonly Exit[], positionToExit: PositionToExit) => {
  const { symbol, isLong } = positionToExit;
  const isReached = async (exit: Exit) => {
    const price = await firstValueFrom(requireLivePrice(queryPrice(symbol, exit.watched)));
    return wouldTriggerNow(exit.mode, isLong, exitPriceOf(exit, positionToExit), price);
  };
  if ((await Promise.all(exits.filter(isExitSet).map(isReached))).includes(true)) throw new OutdatedError();
};

interface ManualExitsProps {
  target: ExitTarget;
  /**
   * Position that the exits close. Undefined if its side or entry price is unknown. The form can't be shown then: a stop-loss for a
   * long position, for example, would close a short one immediately.
   */
  positionToExit?: PositionToExit;
  /** Requests the missing data of `positionToExit` again. */
  onRetry: () => void;
  /** Undefined while unknown: none can be added then. An item is undefined if that exit isn't set. */
  existingExits?: readonly (Exit | undefined)[];
  /** Fetches the current quantity that the exits can close. */
  fetchQuantity: () => Promise<SafeDecimal>;
  onDone: () => void;
}

const ManualExits = (props: ManualExitsProps) => {
  const { target, positionToExit, onRetry, existingExits, fetchQuantity, onDone } = props;
  const st = useStr();
  const warningOffset = useFuturesTPSLConfig(target.symbol)?.warningOffsetLimit;
  const watchedPrices = {
    tp: useAppPreferences('tpPriceType'),
    sl: useAppPreferences('slPriceType'),
  };
  const lockKey = exitsLockKey(target.positionId ?? target.orderId ?? '');
  const formKey = useFormKey(lockKey);
  if (!existingExits)
    return (
      <SheetFrame title={st('exits_title')} onClose={onDone}>
        <ListLoadingOrError
          onRetry={() => {
            refreshTriggers();
            refetchTradeTerms(target.symbol);
          }}
        />
      </SheetFrame>
    );
  if (!positionToExit) return <UnknownPosition title={st('exits_title')} onRetry={onRetry} onDone={onDone} />;
  const send = async (exits: Exit[]): Promise<SendResult> => {
    const isNearLiquidation = exits.some((exit) => isCloseToLiquidation(exit, positionToExit, warningOffset));
    const confirmNearLiquidation = async ({ askUser }: Pick<ChangeTools, 'askUser'>) => {
      await askUser(
        AlertOb({
          title: st('futures_sl_liquid_price_warning_title'),
          content: st('futures_sl_liquid_price_warning_content'),
          cancelText: st('futures_sl_liquid_price_warning_cancel'),
          okText: st('futures_sl_liquid_price_warning_continue'),
        }),
      );
      // Exits of an order wait until its position is open.
      if (target.positionId) await checkUnreached(exits, positionToExit);
    };
    const outcome = await replaceManualExits(
      target,
      exits.filter(isExitSet).map((exit) => toPriceExit(exit, positionToExit)),
      {
        displayedIds: existingExits.flatMap((exit) => (exit?.id ? [exit.id, ...(exit.equalIds ?? [])] : [])),
        openQuantity: fetchQuantity,
        confirm: isNearLiquidation ? confirmNearLiquidation : undefined,
      },
    );
    return {
      acceptedModes: outcome.status === 'accepted' ? outcome.reply : [],
      isGone: wasOrderGone(outcome),
    };
  };
  return (
    <FormScope version={formKey}>
      <ExitForm
        positionToExit={positionToExit}
        ExitOptions={ManualExitOptions}
        hasQuantity
        isToOpen={target.orderId !== undefined}
        initialExits={[
          { ...noExits[0], watched: watchedPrices.tp },
          { ...noExits[1], watched: watchedPrices.sl },
        ]}
        existingExits={existingExits.flatMap((exit) =>
          exit ? limitToOpenPosition(exit, positionToExit) : [],
        )}
        lockKey={lockKey}
        onSend={send}
        onCancel={({ id = '', equalIds }) =>
          void cancelExit({ trigger_id: id, equal_ids: equalIds, symbol: target.symbol })
        }
        onDone={onDone}
      />
    </FormScope>
  );
};

const PositionExits = ({ position, onDone }: PositionFormProps) => {
  const { position_id: positionId, position_side: positionSide, symbol } = position;
  const { isKnown, tpOrders, slOrders } = useExitsOfPosition(positionId);
  return (
    <ManualExits
      target={{ symbol, positionSide, positionId }}
      positionToExit={useManualPositionToExit(position)}
      onRetry={refreshAccountDetail}
      existingExits={isKnown ? [...tpOrders, ...slOrders].map(toExit) : undefined}
      fetchQuantity={async () => {
        const latest = await fetchPosition(positionId);
        if (!latest) throw positionClosedError();
        return new SafeDecimal(latest.positionQuantity).abs();
      }}
      onDone={onDone}
    />
  );
};

export const openExitSheet = (position: FuturesPosition) => openPositionSheet(position, PositionExits);

interface OrderProps {
  order: WithoutUnknowns<CustomFuturesOrder>;
  onDone: () => void;
}

const OrderExits = ({ order, onDone }: OrderProps) => {
  const { id: orderId, symbol, side, type, price, qty, filled } = order;
  const pair = useSymbolWithDefault(symbol);
  const hasLimit = type === 'LIMIT' || type === 'POST';
  const { isKnown, exits } = useTPSLByOrderId(orderId);
  const leverage = useFuturesSymbolTradeInfo(symbol)?.leverage;
  // The server may omit it before the first fill.
  const filledQuantity = Number(filled) > 0 ? filled : 0;
  /** Quantity that the exits can close once the order is filled: without what was already closed of its filled part. */
  const quantity = usePartOfUserValue(customAssets, (asset) => {
    if (!asset || !filledQuantity) return qty;
    return openableQuantityOf(asset, { symbol: pair, side, quantity: qty, filled }).toFixed();
  });
  /** The part of the unfilled quantity that only closes an opposite position. */
  const closing = usePartOfUserValue(customAssets, (asset) => {
    const waitingQuantity = new SafeDecimal(qty).minus(filledQuantity);
    return asset && closedQuantityOf(asset, { symbol: pair, side, quantity: waitingQuantity }).toFixed();
  });
  const positionToExit = useOrderPositionToExit({
    symbol,
    side,
    quantity,
    closing,
    investSide: 'base',
    leverage: leverage ?? Number.NaN,
    price,
    isPlaced: true,
    liquidation: useOrderLiquidation(order),
  });
  const isEntryPriceUnknown = hasLimit && !Number(price);
  return (
    <ManualExits
      target={exitTargetOf(order, { orderId })}
      positionToExit={isEntryPriceUnknown ? undefined : positionToExit}
      onRetry={refreshCustomOrders}
      existingExits={isKnown ? exits.map(toExit) : undefined}
      fetchQuantity={async () => new SafeDecimal((await fetchOpenOrder(order)).qty)}
      onDone={onDone}
    />
  );
};

/** Exits of an open order. If it is filled or cancelled while the sheet is open, a text replaces the form. */
const OrderExitSheet = ({ order: displayedOrder, onDone }: OrderProps) => {
  const st = useStr();
  const orders = useCustomOrders();
  const order = orders ? orders.find(({ id }) => id === displayedOrder.id) : displayedOrder;
  const { side, position_side, type } = displayedOrder;
  // These values never change. Unlike those of `order`, they are known to be valid.
  if (order) return <OrderExits order={{ ...order, side, position_side, type }} onDone={onDone} />;
  return (
    <SheetFrame title={st('exits_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('orders_gone')}
    </SheetFrame>
  );
};

/** Opens the sheet for exits of the position that an order will open. */
export const openOrderExitSheet = (order: OrderProps['order']) => {
  const close = openSheet(<OrderExitSheet order={order} onDone={() => close()} />);
};
