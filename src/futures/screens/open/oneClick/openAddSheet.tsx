import { useId, useState } from 'react';
import { View } from 'react-native';
import { ErrorManager } from '@/base/error/ErrorManager';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useUnanswered } from '@/change/recovery/unanswered';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { exitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import type { ExitMode } from '@/futures/exits/exit';
import { isNotFullFilledOrder, isPropTradingOrder } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { oneClickRecordLink } from '@/futures/screens/components/recordLinks';
import { SlippageRow, useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { fallbackSlippage } from '@/market/depth/slippage';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAddPreview } from './useAddPreview';

/** Positions paid with a bonus or prop-trading funds can't be increased, nor those still being opened. */
export const canBeIncreased = (order: OneClickOrder): boolean =>
  !order.is_bonus && !isPropTradingOrder(order.investment_from) && !isNotFullFilledOrder(order);

const AddForm = ({ order, onDone }: OneClickFormProps) => {
  // The position as the user saw it first. If it has changed until the user submits, `addToOneClickPosition` sends nothing.
  const [initialOrder] = useState(order);
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { pair, displayedPair, coin } = useOneClickPair(order);
  const { hm_order_id, quote, side } = order;
  const decimals = getFuturesCoinPrecision(quote);
  const [amount, setAmount] = useState('');
  const errorId = useId();
  /** The selected share of the balance. Stays the same when the balance changes. */
  const [selectedShare, setSelectedShare] = useState(0);
  const recommended = useRecommendedSlippage(order, side);
  const [selectedSlippage, setSlippage] = useState<string>();
  // Same default as for a new position. "0" is a valid choice and means any price.
  const slippage = selectedSlippage ?? recommended ?? fallbackSlippage;
  const available = useOneClickBalance(quote);
  const amountOfShare = (fraction: number) =>
    new SafeDecimal(available ?? 0).times(fraction).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  // The user has sent this amount before, but the response was lost. The money may be missing because that request has succeeded.
  // So the user can submit again: the app then searches for the earlier request before it sends a new one.
  const isUnanswered = useUnanswered(oneClickLockKey(hm_order_id), amount);
  const isTooMuch = available !== undefined && !isUnanswered && new SafeDecimal(available).lessThan(amount);
  const isValidAmount = Number(amount) > 0 && !isTooMuch;
  const { check, tradedPrice, displayedPrice, displayedLiquidationAfter } = useAddPreview({
    order,
    pair,
    displayedPair,
    amount,
    isValidAmount,
  });
  const liquidationText = useLiquidationText(displayedPair);
  const feeText = useFeeText(pair);
  const exitText = useExitText(displayedPair, coin);
  const exits = exitsOf(order);
  const exitsText = (exitMode: ExitMode) => {
    const texts = exits.filter(({ mode }) => mode === exitMode).map(exitText);
    if (texts.length) return texts.join(', ');
    // `undefined` means that the server has omitted the exits, or that the app can't read one: it may be set.
    return wholeExitsOf(order) ? st('not_set') : '--';
  };
  const isBusy = useBusy(oneClickLockKey(hm_order_id));
  const send = async () => {
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol: pair, $st, isManualTrade: true })) return;
    const slippageLimit = Number(slippage) ? { slippage } : {};
    const report = reportOutcome(st('one_click_added'), oneClickRecordLink(order));
    const outcome = await addToOneClickPosition(initialOrder, amount, report, {
      ...slippageLimit,
      latestPrice: tradedPrice,
    });
    if (mayHaveSucceeded(outcome)) onDone();
  };
  const getAmountError = () => {
    if (isTooMuch) return st('SF_BALANCE_NOT_ENOUGH');
    if (!isValidAmount || !check.error || isUnanswered) return undefined;
    return ErrorManager.localizeError(check.error).message;
  };
  const amountError = getAmountError();
  return (
    <SheetFrame
      title={st('one_click_add_title', {
        pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`,
      })}
      onClose={onDone}
      actions={[
        {
          text: Number(amount)
            ? st('margin_add_button', { amount: num(amount, { of: coin }), coin })
            : st('one_click_add'),
          onPress: () => void send(),
          loading: isBusy || (isValidAmount && check.isFetching),
          disabled: !isValidAmount || (check.data === undefined && !isUnanswered),
        },
      ]}
    >
      <View style={style.form}>
        <TradeInputV2
          label={st('one_click_invest')}
          value={amount}
          onTextChanged={(text) => {
            setAmount(text);
            setSelectedShare(0);
          }}
          precision={decimals}
          suffix={coin}
          isError={amountError !== undefined}
          {...describedByError(errorId, amountError)}
        />
        {amountError !== undefined && (
          <ErrorText id={errorId} style={style.error}>
            {amountError}
          </ErrorText>
        )}
        <FractionPicker
          label={st('one_click_share')}
          share={selectedShare || shareOfAmount(amount, available ?? 0, amountOfShare)}
          disabled={!available}
          onChange={(fraction) => {
            const next = amountOfShare(fraction);
            setAmount(next.isZero() ? '' : next.toFixed());
            setSelectedShare(fraction);
          }}
        />
        <SlippageRow slippage={slippage} recommended={recommended} onChange={setSlippage} />
        <ParamsList
          data={[
            {
              title: st('balance_available_title'),
              value: num(available, { ...balanceFormat(available, quote), coin }),
            },
            {
              title: st('one_click_latest'),
              value: displayedPrice ? num(displayedPrice, priceFormat(displayedPair)) : '--',
            },
            {
              title: st('future_grid_liquidation_price'),
              value: liquidationText({ price: order.maint_price_for_ui, latestPrice: displayedPrice }),
            },
            {
              title: st('margin_liquidation'),
              value: liquidationText({ price: displayedLiquidationAfter, latestPrice: displayedPrice }),
            },
            {
              title: st('futures_fee_estimate'),
              value: feeText(
                isValidAmount ? new SafeDecimal(amount).times(order.leverage ?? Number.NaN) : undefined,
                'taker',
              ),
            },
            // The exits stay and cover the added amount, too.
            {
              title: st('futures_lite_add_position_current_tp_setting'),
              value: exitsText('tp'),
            },
            {
              title: st('futures_lite_add_position_current_sl_setting'),
              value: exitsText('sl'),
            },
          ]}
        />
      </View>
    </SheetFrame>
  );
};

/** Opens the sheet in which the user adds money to a one-click position, at its current leverage. */
export const openAddSheet = (order: OneClickOrder) => openOneClickSheet(order, AddForm);

const styles = createStyles((t) => ({
  form: { gap: 12 },
  error: { marginTop: -4, ...font.label, color: t.error },
}));
