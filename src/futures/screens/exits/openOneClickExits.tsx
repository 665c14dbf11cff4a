import { useState } from 'react';
import { Text } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { openSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { partExitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import {
  type Exit,
  type Exits,
  limitToOpenPosition,
  noExits,
  convertPartAmountToPrice,
} from '@/futures/exits/exit';
import {
  type Opening,
  useOneClickPositionToExit,
  useOpeningPositionToExit,
} from '@/futures/exits/oneClickPositionToExit';
import { reportExitsOutcome } from '@/futures/exits/reportMissingExits';
import { removePartExit, setOneClickExits, setPartExit } from '@/futures/exits/setOneClickExits';
import { isNotFullFilledOrder, isPartClosed, profitAfterLeaderShare } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { oppositeOf } from '@/order/terms';
import { confirmExitRemoval, saveChangedExits } from './cancelExit';
import { ExitForm } from './ExitForm';
import { OneClickExitOptions, useDefaultSlippage } from './OneClickExitOptions';
import { UnknownPosition } from './UnknownPosition';

// Sheets for the take-profit and stop-loss of one-click positions.

/**
 * Explains the profits in the form. After a partial close, the service compares exits with the profit since the opening, including
 * that of the closed part.
 */
const ProfitNotes = ({ order }: { order: OneClickOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <>
      <ProfitShareNote order={order} />
      {isPartClosed(order) && <Text style={style.note}>{st('exits_with_closed_parts')}</Text>}
    </>
  );
};

/** Form for one take-profit and one stop-loss, which close the whole position. For those of parts, see `PartExits`. */
const OneClickExits = ({ order: latestOrder, onDone }: OneClickFormProps) => {
  const st = useStr();
  const [exitsAtOpening] = useState(latestOrder.exits);
  // Only the exits stay as they were when the form opened. The size must be current: if a response is lost and the size is smaller
  // by then, an exit has closed something.
  const order = { ...latestOrder, exits: exitsAtOpening };
  // Undefined if the server's record of an exit is unclear.
  const existingExits = wholeExitsOf(order);
  const recommendedSlippage = useRecommendedSlippage(order, order.side);
  const positionToExit = { ...useOneClickPositionToExit(order), recommendedSlippage };
  const initialExits = useDefaultSlippage(existingExits ?? noExits, recommendedSlippage);
  if (!existingExits)
    return <UnknownPosition title={st('exits_title')} onRetry={refreshActiveOrders} onDone={onDone} />;
  return (
    <ExitForm
      positionToExit={positionToExit}
      note={<ProfitNotes order={order} />}
      ExitOptions={OneClickExitOptions}
      initialExits={initialExits}
      lockKey={oneClickLockKey(order.hm_order_id)}
      onSend={async (exits) => {
        // The service reads an amount as the profit of the whole position, so for a part of it, a price is sent instead.
        const exitsToSend = exits.map((exit) => convertPartAmountToPrice(exit, positionToExit));
        let isAccepted = false;
        const send = async () => {
          const { status } = await setOneClickExits(
            order,
            exitsToSend,
            reportExitsOutcome(exitsToSend, existingExits, order.hm_order_id, st('exits_done')),
          );
          isAccepted = status === 'accepted';
        };
        await saveChangedExits(exits, send);
        return { acceptedModes: isAccepted ? exits.map(({ mode }) => mode) : [] };
      }}
      onDone={onDone}
    />
  );
};

/** Changes the exits of an open one-click position. While it is still being opened, they can't be changed. */
export const openExitsOfPosition = (order: OneClickOrder) =>
  isNotFullFilledOrder(order)
    ? toast($st('sf_order_limit_partial_tpsl_disable_set'))
    : openOneClickSheet(order, OneClickExits);

/** Form for exits of parts. The fields are for new ones; existing ones are listed above, as there can be several. */
const PartExits = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const [initial] = useState(order);
  const recommendedSlippage = useRecommendedSlippage(order, order.side);
  const positionToExit = { ...useOneClickPositionToExit(order), recommendedSlippage };
  return (
    <ExitForm
      title={st('one_click_parts')}
      positionToExit={positionToExit}
      note={<ProfitNotes order={order} />}
      ExitOptions={OneClickExitOptions}
      hasQuantity
      initialExits={useDefaultSlippage(noExits, recommendedSlippage)}
      existingExits={partExitsOf(order).map((exit) => limitToOpenPosition(exit, positionToExit))}
      lockKey={oneClickLockKey(order.hm_order_id)}
      onSend={async (exits) => {
        const outcomes: ChangeOutcome[] = [];
        // `setPartExit` uses the first exit with the same id: the one with which the form opened, unless it was added since.
        const partExits = [...(initial.partExits ?? []), ...(order.partExits ?? [])];
        for (const exit of exits) {
          const report = reportExitsOutcome([exit], partExitsOf(order), order.hm_order_id, st('exits_done'));
          outcomes.push(
            await setPartExit(
              { ...order, partExits },
              convertPartAmountToPrice(exit, positionToExit),
              report,
            ),
          );
        }
        return {
          acceptedModes: exits.flatMap(({ mode }, i) => (outcomes[i]?.status === 'accepted' ? mode : [])),
        };
      }}
      onCancel={({ id = '' }) =>
        void confirmExitRemoval(() =>
          removePartExit(order, id, reportOrderOutcome(st('cancel_order_by_single_success'))),
        )
      }
      onDone={onDone}
    />
  );
};

/** Sets take-profits and stop-losses that each close a part of the position. */
export const openPartExits = (order: OneClickOrder) => openOneClickSheet(order, PartExits);

interface OpeningProps extends Opening {
  orderMode: OneClickOrderMode;
  /** The order book sets the price of the order, not the user. */
  isPricedByBook?: boolean;
  exits?: Exits;
  /** The form has a button for each side. */
  isForBothSides?: boolean;
  /** A bonus pays for the position, and bears its losses. */
  isPaidByBonus?: boolean;
  /** The position, if its order already waits for the price. */
  order?: OneClickOrder;
  /** Receives only the changed exits. */
  onEnter: (exits: readonly Exit[]) => void;
}

const OpeningExits = ({
  exits,
  isForBothSides,
  isPaidByBonus = false,
  order,
  onEnter,
  onDone,
  ...opening
}: OpeningProps & { onDone: () => void }) => {
  const { symbol } = opening;
  // `side` is that of the displayed pair. Coin-margined pairs are traded in the opposite direction.
  const isInverted = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  // With a button for each side, exits are checked for the one whose profit is unlimited: the traded price can't fall below 0.
  const unlimitedSide = isInverted ? 'SELL' : 'BUY';
  const side = isForBothSides ? unlimitedSide : opening.side;
  const recommendedSlippage = useRecommendedSlippage(symbol, isInverted ? oppositeOf(side) : side);
  const userProfitOf = (profit: SafeDecimal) => {
    if (order) return profitAfterLeaderShare(order, profit);
    return isPaidByBonus ? SafeDecimal.max(profit, 0) : profit;
  };
  return (
    <ExitForm
      positionToExit={{
        ...useOpeningPositionToExit({ ...opening, side }),
        recommendedSlippage,
        userProfitOf,
      }}
      note={order && <ProfitShareNote order={order} />}
      ExitOptions={OneClickExitOptions}
      initialExits={useDefaultSlippage(exits ?? noExits, recommendedSlippage)}
      isForBothSides={isForBothSides}
      isToOpen
      // Nothing is sent before the position is opened, so there is nothing to lock.
      lockKey=""
      onSend={async (changedExits) => {
        onEnter(changedExits);
        return { acceptedModes: changedExits.map(({ mode }) => mode) };
      }}
      onDone={onDone}
    />
  );
};

/** Sets the exits of a new one-click position. A position that opens at a price needs that price first. */
export const openExitsOfOpening = (opening: OpeningProps) => {
  const { orderMode, triggerPrice, isPricedByBook = false, order } = opening;
  // The mode "OneClick" is a market order with a slippage limit.
  const isAtMarket = orderMode === 'Market' || orderMode === 'OneClick';
  if (!isAtMarket && !Number(triggerPrice)) {
    // Without a field for the price, the user can only wait until it is known.
    if (isPricedByBook || order) return toast($st('error_code_FIGURE_UNKNOWN'));
    return toast($st(orderMode === 'Limit' ? 'sf_limit_price_required' : 'sf_trigger_price_required'));
  }
  const close = openSheet(<OpeningExits {...opening} onDone={() => close()} />);
};

const styles = createStyles((t) => ({ note: { ...font.label, color: t.secondary } }));
