/*
 * Lets the user put more margin into an existing one-click position. An amount that is typed or
 * picked as a share comes out of `useAddedAmount` and goes into `useAddPreview`, whose check
 * decides together with the amount's own limits whether the button is enabled and which error
 * stands below the field. On submission the amount goes to `addToOneClickPosition`, and the
 * outcome decides whether the sheet closes. `openAddSheet` doesn't apply `canBeIncreased` itself,
 * so callers have to test the order first.
 */
import { useId, useState } from 'react';
import { View } from 'react-native';
import { ErrorManager } from '@/base/error/ErrorManager';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { isNotFullFilledOrder, isPropTradingOrder } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { oneClickRecordLink } from '@/futures/screens/components/recordLinks';
import { SlippageRow, useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { fallbackSlippage } from '@/market/depth/slippage';
import { AddFigures } from './AddFigures';
import { useAddedAmount } from './useAddedAmount';
import { useAddPreview } from './useAddPreview';

/** Positions paid with a bonus or prop-trading funds can't be increased, nor those still being opened. */
export const canBeIncreased = (order: OneClickOrder): boolean =>
  !order.is_bonus && !isPropTradingOrder(order.investment_from) && !isNotFullFilledOrder(order);

/**
 * Works with two versions of the position: the `order` prop feeds the amount, the preview and the
 * figures, while sending passes on the one kept from the first render.
 */
const AddForm = ({ order, onDone }: OneClickFormProps) => {
  // The position as the user saw it first. If it has changed until the user submits, `addToOneClickPosition` sends nothing.
  const [initialOrder] = useState(order);
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // The pairs differ for coin-margined positions only, whose displayed price is 1 ÷ the traded one.
  const { pair: tradedPair, displayedPair, coin } = useOneClickPair(order);
  const errorId = useId();
  const recommended = useRecommendedSlippage(order, order.side);
  // Undefined until the user chooses, so the default can still change when a recommendation
  // arrives. The fallbacks below need `??`, since `||` would work for "0" only by the accident
  // that it is a non-empty string.
  const [selectedSlippage, setSlippage] = useState<string>();
  // Same default as for a new position. "0" is a valid choice and means any price.
  const slippage = selectedSlippage ?? recommended ?? fallbackSlippage;
  const { amount, available, isUnanswered, isTooMuch, isValidAmount, ...input } = useAddedAmount(order);
  // Returns the price twice: `tradedPrice` goes along with the order, `displayedPrice` only into
  // the figures. For a coin-margined pair shown at 50000 the traded price is 0.00002, so the two
  // must not be swapped.
  const { check, tradedPrice, displayedPrice, displayedLiquidationAfter } = useAddPreview({
    order,
    pair: tradedPair,
    displayedPair,
    amount,
    isValidAmount,
  });
  // The key belongs to the position and not to this sheet, so another change that holds the same
  // key also shows the button as loading.
  const isBusy = useBusy(oneClickLockKey(order.hm_order_id));
  const isChecking = isValidAmount && check.isFetching;
  // The check can reject an unanswered amount if it was already added and the balance is used up. So it is ignored then.
  const canBeAdded = isUnanswered || check.data !== undefined;
  const send = async () => {
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol: tradedPair, $st, isManualTrade: true })) return;
    // A limit of "0" is left out instead of being sent: `Number('0')` is falsy and gives `{}`,
    // while "0.005" gives `{ slippage: '0.005' }`.
    const slippageLimit = Number(slippage) ? { slippage } : {};
    const report = reportOutcome(st('one_click_added'), oneClickRecordLink(order));
    const outcome = await addToOneClickPosition(initialOrder, amount, report, {
      ...slippageLimit,
      latestPrice: tradedPrice,
    });
    // For other outcomes the sheet stays open and keeps the amount, so the user can change it or
    // try again.
    if (mayHaveSucceeded(outcome)) onDone();
  };
  // The order of the tests matters. An excessive amount is reported first, because the next line
  // returns no message for an invalid one. An unanswered amount hides the error of the check, in
  // line with `canBeAdded`, which ignores the check in that case.
  const getAmountError = () => {
    if (isTooMuch) return st('SF_BALANCE_NOT_ENOUGH');
    if (!isValidAmount || isUnanswered || !check.error) return undefined;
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
          loading: isBusy || isChecking,
          disabled: !isValidAmount || !canBeAdded,
        },
      ]}
    >
      <View style={style.form}>
        <TradeInputV2
          label={st('one_click_invest')}
          value={amount}
          onTextChanged={input.typeAmount}
          precision={input.decimals}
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
          share={input.share}
          disabled={!available}
          onChange={input.selectShare}
        />
        <SlippageRow slippage={slippage} recommended={recommended} onChange={setSlippage} />
        <AddFigures
          order={order}
          available={available}
          addedMargin={isValidAmount ? amount : undefined}
          displayedPrice={displayedPrice}
          displayedLiquidationAfter={displayedLiquidationAfter}
        />
      </View>
    </SheetFrame>
  );
};

/** Opens the sheet in which the user adds money to a one-click position, at its current leverage. */
export const openAddSheet = (order: OneClickOrder) => openOneClickSheet(order, AddForm);

/**
 * The gap of 12 also applies between the field and its error; the negative margin reduces it to 8,
 * so that the message visibly belongs to the field.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  error: { marginTop: -4, ...font.label, color: t.error },
}));
