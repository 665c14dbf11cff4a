import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createFollowUp, runFollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { CheckBox } from '@/component/choice/CheckBox';
import { ParamsList } from '@/component/row/ParamsList';
import type { CloseProfitText } from '@/futures/close/closeManualPosition';
import { closeOneClick, closeOneClickPart } from '@/futures/close/closeOneClick';
import { oneClickCloseResult } from '@/futures/close/closeResult';
import { exitsOf, partExitsOf } from '@/futures/exits/displayedExits';
import { exitModes } from '@/futures/exits/exitModes';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import {
  getTotalProfit,
  isHistoryOrder,
  isNotFullFilledOrder,
  openQuantityOf,
} from '@/futures/oneClick/figures';
import { fetchOneClickOrder, fetchSettledOrder, oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeRate } from '@/futures/pair/feeRates';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { oneClickRecordOf } from '@/futures/screens/components/recordLinks';
import { SlippageRow, useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { sizesOf } from '@/futures/screens/oneClick/sizes';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { fallbackSlippage } from '@/market/depth/slippage';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { goToFuturesPage } from '@/order/tradePage';
import { ClosePartForm } from './ClosePartForm';

/** Reports the profit only once the server has booked it. `closeProfitText` describes the result, given the total profit. */
const reportClosed = async (
  order: OneClickOrder,
  outcome: ChangeOutcome,
  closeProfitText: CloseProfitText,
) => {
  // The position was still being opened: its page has nothing more to show, so the list opens.
  if (outcome.status === 'accepted' && isNotFullFilledOrder(order))
    goToFuturesPage(`${order.base}/${order.quote}`, { scrollToPosition: 'positions' });
  const latestOrder =
    outcome.status === 'accepted'
      ? await fetchSettledOrder(order.hm_order_id).catch(() => undefined)
      : undefined;
  const isClosed = latestOrder !== undefined && isHistoryOrder(latestOrder);
  const isBooked = isClosed && !latestOrder.is_settling;
  reportOutcome({
    title: $st(isClosed ? 'position_gone_title' : 'close_sent'),
    // The price doesn't matter once the position is closed.
    content: isBooked ? closeProfitText(getTotalProfit(latestOrder, 0)) : undefined,
  })(outcome);
};

/** Small orders are filled by now. Otherwise, the list reports when the order is filled. */
const reportPartClosed = async (
  order: OneClickOrder,
  closedQuantity: SafeDecimal,
  outcome: ChangeOutcome,
) => {
  const latestOrder =
    outcome.status === 'accepted'
      ? await fetchOneClickOrder(order.hm_order_id).catch(() => undefined)
      : undefined;
  const isFilled =
    latestOrder &&
    openQuantityOf(latestOrder).abs().plus(closedQuantity).lessThanOrEqualTo(openQuantityOf(order).abs());
  reportOutcome(
    $st(isFilled ? 'sr_reduce_position_success' : 'close_sent'),
    oneClickRecordOf(order),
  )(outcome);
};

const CloseForm = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `shown`: the pair as displayed, which differs from the traded one for coin-margined positions.
  const { pair, shown, coin } = useOneClickPair(order);
  const { taker } = useFeeRate(pair.symbol);
  // Recommendations are made for the side of the position, also for closing it.
  const recommended = useRecommendedSlippage(order, order.side);
  const [slippage, setSlippage] = useState(fallbackSlippage);
  const [removesPartExits, setRemovesPartExits] = useState(false);
  const openQuantity = openQuantityOf(order);
  // Converts quantities between the displayed pair and the traded one.
  const { toShown, toTraded } = sizesOf(order, pair);
  const displayedSize = toShown(openQuantity.abs().toFixed());
  /** Closing the whole position uses its exact size instead of the rounded one. */
  const tradedOf = (quantity: string) =>
    new SafeDecimal(displayedSize).lessThanOrEqualTo(quantity)
      ? openQuantity.abs()
      : new SafeDecimal(toTraded(quantity));
  /** An unknown size always means the whole position. */
  const isWholePosition = (quantity: string) =>
    openQuantity.isNaN() || tradedOf(quantity).equals(openQuantity.abs());
  const wholeOnlyReason = () => {
    // Closing a partly filled position also cancels the rest of its order.
    if (isNotFullFilledOrder(order)) return st('sf_limit_close_confirm_desc');
    return openQuantity.isNaN() ? st('close_whole_unknown') : undefined;
  };
  const exitText = useExitText(shown, coin);
  const partExits = partExitsOf(order);
  /** Closing the whole position ends all exits. After a partial close, exits of parts could close too much of the rest. */
  const renderAffectedExits = (quantity: string) => {
    const isWhole = isWholePosition(quantity);
    const affected = isWhole ? exitsOf(order) : partExits;
    if (!affected.length) return null;
    return (
      <View>
        {isWhole ? (
          <Text style={style.caption}>{st('one_click_close_exits')}</Text>
        ) : (
          <CheckBox
            label={st('one_click_close_parts')}
            checked={removesPartExits}
            onPress={setRemovesPartExits}
            style={style.checkbox}
          />
        )}
        <ParamsList
          data={affected.map((exit) => ({
            title: st(exitModes[exit.mode].title),
            value: exit.quantity
              ? `${exitText(exit)} · ${num(exit.quantity)} ${shown.baseDisplay}`
              : exitText(exit),
          }))}
        />
      </View>
    );
  };
  const closePart = async (closedQuantity: SafeDecimal, closing: Parameters<typeof closeOneClickPart>[3]) => {
    const report = (outcome: ChangeOutcome) => void reportPartClosed(order, closedQuantity, outcome);
    if (!removesPartExits) return closeOneClickPart(order, closedQuantity, report, closing);
    const exits = {
      positionId: order.hm_order_id,
      exitIds: partExits.flatMap(({ id }) => id ?? []),
      pair: `${shown.baseDisplay}/${shown.quoteDisplay}`,
      openQuantity: openQuantity.abs().toFixed(),
    };
    const followUp = createFollowUp(partExitsFollowUp, exits);
    const outcome = await closeOneClickPart(order, closedQuantity, report, { ...closing, followUp });
    if (outcome.status === 'accepted') await runFollowUp(followUp);
    return outcome;
  };
  return (
    <ClosePartForm
      symbol={pair}
      // `shown` has too few decimals for the sizes of coin-margined positions.
      displayedPair={oneClickPositionToExit(order, shown, taker).symbol}
      isLong={order.isSideUnknown ? undefined : order.sideForUI === 'BUY'}
      openQuantity={displayedSize}
      lockKey={oneClickLockKey(order.hm_order_id)}
      onlyWhole={wholeOnlyReason()}
      ways={<SlippageRow slippage={slippage} recommended={recommended} onChange={setSlippage} />}
      more={(quantity) => (
        <>
          <ProfitShareNote order={order} />
          {!isWholePosition(quantity) && (
            <Text style={style.caption}>{st('one_click_close_money_stays')}</Text>
          )}
          {renderAffectedExits(quantity)}
        </>
      )}
      tradedOf={tradedOf}
      resultOf={(closing) => oneClickCloseResult(order, closing)}
      onSend={({ quantity, share, closeProfitText }) => {
        // `share` is set if the user chose a share of the position instead of a quantity.
        // `hasSlippageWarning`: without a slippage limit (0), the user is warned of a high slippage.
        const market = { hasSlippageWarning: true, ...(Number(slippage) && { slippage }) };
        return isWholePosition(quantity)
          ? closeOneClick(order, (outcome) => void reportClosed(order, outcome, closeProfitText), market)
          : closePart(tradedOf(quantity), { ...market, share });
      }}
      onDone={onDone}
    />
  );
};

/** Closes a one-click position, or a part of it. */
export const openOneClickClose = (order: OneClickOrder) => openOneClickSheet(order, CloseForm);

const styles = createStyles((t) => ({
  caption: { ...font.label, color: t.secondary },
  checkbox: { minHeight: 32 },
}));
