import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createFollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CheckBox } from '@/component/choice/CheckBox';
import { ParamsList } from '@/component/row/ParamsList';
import { closeOneClick, closeOneClickPart } from '@/futures/close/closeOneClick';
import { oneClickCloseResult } from '@/futures/close/closeResult';
import { exitsOf, partExitsOf } from '@/futures/exits/displayedExits';
import { exitModes } from '@/futures/exits/exitModes';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeRate } from '@/futures/pair/feeRates';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { SlippageRow, useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { sizesOf } from '@/futures/screens/oneClick/sizes';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { fallbackSlippage } from '@/market/depth/slippage';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ClosePartForm } from './ClosePartForm';
import { reportClosed, reportPartClosed } from './reportOneClickClose';

/**
 * A one-click position is a futures position that the server manages as one order with its own margin. Closing it ends its exits
 * (take-profits and stop-losses), too.
 */
const CloseForm = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { pair, displayedPair, coin } = useOneClickPair(order);
  const { taker } = useFeeRate(pair.symbol);
  // Recommendations are made for the side of the position, also for closing it.
  const recommended = useRecommendedSlippage(order, order.side);
  const [slippage, setSlippage] = useState(fallbackSlippage);
  const [removesPartExits, setRemovesPartExits] = useState(false);
  // The size of the position has two units. Coin-margined pairs are displayed as "BTC/USDT", but traded as "USDT.PERP/BTC": the
  // user enters quantities in BTC (`displayedSize`), and the order contains dollars (`tradedSize`). For other pairs, both are the
  // same.
  const tradedSize = openQuantityOf(order);
  const sizes = sizesOf(order, pair);
  const displayedSize = sizes.toDisplayed(tradedSize.abs().toFixed());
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
  const exitText = useExitText(displayedPair, coin);
  /** Exits that close only a part of the position, with a fixed quantity. */
  const partExits = partExitsOf(order);
  /**
   * Lists the exits that end with the whole position. If only a part is closed, lists `partExits` instead: they stay, and could
   * close too much of the rest, so the user can remove them.
   */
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
              ? `${exitText(exit)} · ${num(exit.quantity)} ${displayedPair.baseDisplay}`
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
      pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`,
      openQuantity: tradedSize.abs().toFixed(),
    };
    // Removes the exits after the part is closed. It is stored with the request: if the response is lost, or the app is closed
    // before, the app later asks the user whether to remove them.
    const followUp = createFollowUp(partExitsFollowUp, exits);
    const outcome = await closeOneClickPart(order, closedQuantity, report, { ...closing, followUp });
    if (outcome.status === 'accepted') await runFollowUp(followUp);
    return outcome;
  };
  return (
    <ClosePartForm
      symbol={pair}
      // `displayedPair` itself has too few decimals for the quantities of coin-margined positions. `oneClickPositionToExit` returns
      // it with more.
      displayedPair={oneClickPositionToExit(order, displayedPair, taker).symbol}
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
          {renderAffectedExits(quantity)}
        </>
      )}
      toTradedQuantity={toTradedQuantity}
      resultOf={(closing) => oneClickCloseResult(order, closing)}
      onSend={({ quantity, share, closeProfitText }) => {
        // `share` is set if the user chose a share of the position instead of a quantity.
        // `hasSlippageWarning`: without a slippage limit (0), the user is warned of a high slippage.
        const market = { hasSlippageWarning: true, ...(Number(slippage) && { slippage }) };
        if (!isWholePosition(quantity)) return closePart(toTradedQuantity(quantity), { ...market, share });
        return closeOneClick(order, (outcome) => void reportClosed(order, outcome, closeProfitText), market);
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
