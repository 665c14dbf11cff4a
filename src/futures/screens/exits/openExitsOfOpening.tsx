import { $st } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { type Opening, useOpeningPositionToExit } from '@/futures/exits/openingPositionToExit';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { profitAfterLeaderShare } from '@/futures/oneClick/profits';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { oppositeOf } from '@/order/terms';
import { ExitForm } from './ExitForm';
import { OneClickExitOptions, useDefaultSlippage } from './OneClickExitOptions';

interface OpeningProps extends Opening {
  orderMode: OneClickOrderMode;
  /** The order book sets the price of the order, not the user. */
  isPricedByBook?: boolean;
  exits?: Exits;
  /** The form that opens the position has a button for each side, long and short. */
  isForBothSides?: boolean;
  /** A bonus pays for the position, and bears its losses. */
  isPaidByBonus?: boolean;
  /** The pending position, if its order was already placed and waits for the price. */
  order?: OneClickOrder;
  /** Receives only the changed exits. */
  onEnter: (exits: readonly Exit[]) => void;
}

/** Form for the take-profit and the stop-loss of a position that isn't open yet. */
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
  const isCoinMargined = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  // With a button for each side, the user sets the exits first and the side later. Until then, the exits are checked for the side
  // whose profit is unlimited. `checkOpening` checks them again for the selected one.
  const sideWithUnlimitedProfit = isCoinMargined ? 'SELL' : 'BUY';
  const displayedSide = isForBothSides ? sideWithUnlimitedProfit : opening.side;
  // Coin-margined pairs are displayed inverted, so buying one is displayed as selling it.
  const tradedSide = isCoinMargined ? oppositeOf(displayedSide) : displayedSide;
  const recommendedSlippage = useRecommendedSlippage(symbol, tradedSide);
  const userProfitOf = (profit: SafeDecimal) => {
    if (order) return profitAfterLeaderShare(order, profit);
    return isPaidByBonus ? SafeDecimal.max(profit, 0) : profit;
  };
  return (
    <ExitForm
      positionToExit={{
        ...useOpeningPositionToExit({ ...opening, side: displayedSide }),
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
