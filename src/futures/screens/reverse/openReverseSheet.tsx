import { useState } from 'react';
import { Text } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { leverageText } from '@/futures/account/leverageText';
import { oneClickCloseResult } from '@/futures/close/closeResult';
import { openQuantityOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { estimatePayout } from '@/futures/oneClick/profits';
import { useFeeRate, useKnownFeeRate } from '@/futures/pair/feeRates';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { RealizedProfitNote, useCloseProfitText } from '@/futures/screens/close/RealizedProfitNote';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { useSlippageText } from '@/futures/screens/components/SlippageRow';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { marginFormat } from '@/market/pair/marginFormat';
import { useTicker } from '@/market/ticker/useTicker';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { reportReversal } from './reportReversal';

const ReverseForm = ({ order, onDone }: OneClickFormProps) => {
  // The position as the user saw it first. If it has changed until the user confirms, `reverseOneClick` sends nothing.
  const [initialOrder] = useState(order);
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { pair, displayedPair, coin } = useOneClickPair(order);
  const { base, quote, sideForUI } = order;
  const latest = useTicker({ base, quote })?.latest;
  // `useFeeRate` returns default rates until the user's own are loaded, which is exact enough for the estimated payout.
  const { taker: takerFeeRate } = useFeeRate(pair.symbol);
  const payout =
    latest === undefined ? undefined : estimatePayout(order, { latestPrice: latest, takerFeeRate });
  const feeText = useFeeText(pair);
  // The profit isn't shown before the user's own rates are loaded.
  const userRates = useKnownFeeRate(pair.symbol);
  const resultText = useCloseProfitText();
  const slippageText = useSlippageText();
  const closeResult =
    latest && userRates
      ? oneClickCloseResult(order, {
          quantity: openQuantityOf(order).abs(),
          price: latest,
          rates: userRates,
          feeType: 'taker',
        })
      : undefined;
  /** Value of both orders: the one that closes the position, and the one that opens the new one. */
  const tradedValue = payout
    ?.times(orNaN(order.leverage))
    .plus(openQuantityOf(order).abs().times(orNaN(latest)));
  const [long, short] = [st('tag_position_long'), st('tag_position_short')];
  const reverse = () => {
    if (latest === undefined) return;
    // During maintenance, positions can be closed but not opened, so the user would end up without a position.
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol: pair, $st, isManualTrade: true })) return;
    onDone();
    void reverseOneClick(
      {
        order: initialOrder,
        latestPrice: new SafeDecimal(latest).toFixed(),
        key_id: accountInfo.read().apiKey?.key_id,
      },
      reportReversal(order.hm_order_id, displayedPair),
    );
  };
  return (
    <SheetFrame
      title={st('reverse_title', { pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}` })}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        { text: st('reverse_yes'), onPress: reverse, disabled: latest === undefined },
      ]}
    >
      <ParamsList
        data={[
          {
            title: st('reverse_direction'),
            value: sideForUI === 'BUY' ? `${long} → ${short}` : `${short} → ${long}`,
          },
          { title: st('close_pnl_after_fees'), value: resultText(closeResult?.result, quote) },
          {
            title: st('one_click_reinvested'),
            value: payout ? `≈ ${num(payout, marginFormat(quote))} ${coin}` : '--',
          },
          { title: st('futures_leverage'), value: leverageText(order.leverage) },
          // Only shown if the old position had a slippage limit. The new one has none, which `slippageText()` says.
          ...(Number(order.slippage) ? [{ title: st('one_click_slippage'), value: slippageText() }] : []),
          { title: st('futures_fee_estimate'), value: feeText(tradedValue, 'taker') },
        ]}
      />
      <RealizedProfitNote sums={[{ coin: quote, sum: closeResult?.earlierProfit }]} />
      <ProfitShareNote order={order} style={{ marginTop: 8 }} />
      <Text style={style.note}>{st('reverse_note')}</Text>
    </SheetFrame>
  );
};

/** Closes a one-click position, and invests the payout in the opposite direction. */
export const openReverseSheet = (order: OneClickOrder) => openOneClickSheet(order, ReverseForm);

const styles = createStyles((t) => ({
  note: { marginTop: 8, ...font.label, color: t.secondary },
}));
