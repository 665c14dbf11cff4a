import { useState } from 'react';
import { moveOneClickMargin, oneClickMarginDedupeKey } from '@/futures/margin/oneClickMargin';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refetchOneClickBalance, useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { oneClickRecordLink } from '@/futures/screens/components/recordLinks';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { maxWithdrawable, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { MoveMarginForm } from './MoveMarginForm';
import { reportMarginOutcome } from './reportMarginOutcome';

/** Share of the removable margin that is offered, as the price moves while the request is pending. */
const removableShare = 0.95;

const idleFundsKey = ['oneClickIdleFunds'];

/** Margin that can be removed. Keeps the last value if a request fails. */
const useRemovableMargin = ({ hm_order_id, quote }: OneClickOrder): string | undefined => {
  const { data } = useQuery({
    key: [...idleFundsKey, hm_order_id],
    queryFn: () => OneClickAPI.getIdleFunds(hm_order_id),
    refetchInterval: 5000,
    keepPreviousData: true,
  });
  const coinFunds = toRecordList(toRecordOrEmpty(data).idle_funds).find(({ coin }) => coin === quote);
  const transferable = maxWithdrawable.read(coinFunds?.transferable);
  return transferable && new SafeDecimal(transferable).times(removableShare).toFixed();
};

const MarginForm = ({ order, onDone }: OneClickFormProps) => {
  // The position as it was when the sheet opened. If another device changes it before the user confirms, nothing is removed.
  const [initialOrder] = useState(order);
  const { pair, displayedPair } = useOneClickPair(order);
  const tiers = useLeverageTiers(pair.symbol).data;
  return (
    <MoveMarginForm
      symbol={pair}
      displayedPair={displayedPair}
      margin={order.quote_amount ?? Number.NaN}
      removable={useRemovableMargin(order)}
      available={useOneClickBalance(order.quote)}
      // `assets` is the margin after the change.
      liquidationAt={(assets) => {
        if (!tiers) return undefined;
        const price = calcuLiquidationPrice({
          leverageConfigs: tiers.rows,
          position: openQuantityOf(order),
          avgPrice: order.active_position_avg_price ?? Number.NaN,
          side: order.side === 'BUY' ? 'long' : 'short',
          assets,
        });
        return new SafeDecimal(parsePriceForMode(price.toFixed(), displayedPair, order.symbolMode));
      }}
      lockKey={oneClickLockKey(order.hm_order_id)}
      dedupeKeyOf={(amount, direction) => oneClickMarginDedupeKey(order, amount, direction)}
      onMove={(amount, direction) =>
        moveOneClickMargin(
          initialOrder,
          direction,
          amount,
          reportMarginOutcome(direction, oneClickRecordLink(order)),
        )
      }
      onDone={onDone}
      // Called when the user requests missing balances again.
      onRetry={() => {
        refetchOneClickBalance();
        void queries.refresh(idleFundsKey);
      }}
    />
  );
};

/**
 * Opens the form that adds margin to a one-click position, or removes it. The server manages such a position as one order with its
 * own margin.
 */
export const openOneClickMargin = (order: OneClickOrder) => openOneClickSheet(order, MarginForm);
