import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { oneClickCloseResult } from '@/futures/close/closeResult';
import { withQuantityDecimals } from '@/futures/exits/oneClickPositionToExit';
import { isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { SlippageRow, useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { sizesOf } from '@/futures/screens/oneClick/sizes';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { fallbackSlippage } from '@/market/depth/slippage';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AffectedExits } from './AffectedExits';
import { ClosePartForm } from './ClosePartForm';
import { closePartOfOneClick } from './closePartOfOneClick';
import { reportClosed } from './reportOneClickClose';

/**
 * A one-click position is a futures position that the server manages as one order with its own margin. Closing it ends its exits
 * (take-profits and stop-losses), too.
 */
const CloseForm = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Coin-margined pairs are displayed as "BTC/USDT", but traded as "USDT.PERP/BTC": the user enters quantities in BTC, and the order
  // contains dollars. For other pairs, both pairs and sizes are the same.
  const pairs = useOneClickPair(order);
  const tradedPair = pairs.pair;
  const displayedPair = withQuantityDecimals(pairs.displayedPair, order);
  const tradedSize = openQuantityOf(order);
  const sizes = sizesOf(order, tradedPair);
  const displayedSize = sizes.toDisplayed(tradedSize.abs().toFixed());
  // Recommendations are made for the side of the position, also for closing it.
  const recommended = useRecommendedSlippage(order, order.side);
  const [slippage, setSlippage] = useState(fallbackSlippage);
  const [removesPartExits, setRemovesPartExits] = useState(false);
  /** Converts an entered quantity. The displayed size is rounded, so converting it back would leave a remainder of the position. */
  const toTradedQuantity = (quantity: string) => {
    const isWhole = new SafeDecimal(displayedSize).lessThanOrEqualTo(quantity);
    return isWhole ? tradedSize.abs() : new SafeDecimal(sizes.toTraded(quantity));
  };
  /** An unknown size always means the whole position. */
  const isWholePosition = (quantity: string) =>
    tradedSize.isNaN() || toTradedQuantity(quantity).equals(tradedSize.abs());
  const getWholeOnlyReason = () => {
    // Closing a partly filled position also cancels the rest of its order.
    if (isNotFullFilledOrder(order)) return st('sf_limit_close_confirm_desc');
    return tradedSize.isNaN() ? st('close_whole_unknown') : undefined;
  };
  return (
    <ClosePartForm
      tradedPair={tradedPair}
      displayedPair={displayedPair}
      isLong={order.isSideUnknown ? undefined : order.sideForUI === 'BUY'}
      openQuantity={displayedSize}
      lockKey={oneClickLockKey(order.hm_order_id)}
      wholeOnlyReason={getWholeOnlyReason()}
      firstField={<SlippageRow slippage={slippage} recommended={recommended} onChange={setSlippage} />}
      renderEffects={(quantity) => (
        <>
          <ProfitShareNote order={order} />
          {!isWholePosition(quantity) && (
            <Text style={style.caption}>{st('one_click_close_money_stays')}</Text>
          )}
          <AffectedExits
            order={order}
            isWhole={isWholePosition(quantity)}
            removesPartExits={removesPartExits}
            setRemovesPartExits={setRemovesPartExits}
          />
        </>
      )}
      toTradedQuantity={toTradedQuantity}
      resultOf={(closing) => oneClickCloseResult(order, closing)}
      onSend={({ quantity, share, closeProfitText }) => {
        // `share` is set if the user chose a share of the position instead of a quantity.
        // `hasSlippageWarning`: without a slippage limit (0), the user is warned of a high slippage.
        const market = { hasSlippageWarning: true, ...(Number(slippage) && { slippage }) };
        if (isWholePosition(quantity))
          return closeOneClick(
            order,
            (outcome) => void reportClosed(order, outcome, closeProfitText),
            market,
          );
        const pairName = `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`;
        return closePartOfOneClick(order, toTradedQuantity(quantity), {
          ...market,
          share,
          removesPartExits,
          pairName,
        });
      }}
      onDone={onDone}
    />
  );
};

/** Closes a one-click position, or a part of it. */
export const openOneClickClose = (order: OneClickOrder) => openOneClickSheet(order, CloseForm);

const styles = createStyles((t) => ({
  caption: { ...font.label, color: t.secondary },
}));
