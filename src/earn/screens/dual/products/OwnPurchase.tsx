/*
 * Lets the user invest an own balance in two steps within one sheet. The typed amount lives in
 * `useTypedInvestment`, which also supplies limits, balance and validity, and each render picks
 * the step from `isConfirming` together with the valid amount. Both steps show the same payout
 * block, computed from that amount and the current index price. Nothing is sent from here: the
 * confirmed amount goes to `onInvest`, and the parent reports progress through `isBusy`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toDecimalPlaces } from '@/earn/dual/figures';
import { calculateDCFMReturn } from '@/earn/dual/orders/payouts';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import type { DualInvestTag, DualProduct } from '@/earn/dual/terms';
import { AmountWithSlider } from '@/earn/screens/dual/AmountWithSlider';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';
import { useFundingAction } from '@/wallet/views/useFundingAction';
import { DualCoinFMPolyline } from './about/DualCoinFMPolyline';
import { BoostNote } from './BoostNote';
import { passedStrikeText } from './passedStrikeText';
import { useTypedInvestment } from './useTypedInvestment';

export interface PurchaseProps {
  product: DualProduct;
  /**
   * Puts the invest button into its loading state. `OwnPurchase` also hands it to the hook that
   * holds the typed amount.
   */
  isBusy: boolean;
  /**
   * Receives the amount as a plain string, not the formatted text on the button.
   */
  onInvest: (amount: string) => void;
  /** Closes the sheet, also without an investment. */
  onDone: () => void;
}

interface Props extends PurchaseProps {
  /** `dualCoin`, or the strategy of an investment that the user copies. */
  investTag: DualInvestTag;
  /** Called when the user has entered an amount and opens the confirmation. */
  onNext: () => void;
}

/** Invests the user's own money: asks for the amount first, then shows the possible payouts to confirm. */
export const OwnPurchase = ({ product, investTag, isBusy, onNext, onInvest, onDone }: Props) => {
  const texts = useDualTexts();
  const { st, num, rate, date, nameOf, amountText, balanceText, title } = texts;
  const style = useStyle(styles);
  // Holds only the chosen step. The confirmation also needs a valid amount, so this flag alone
  // doesn't show it.
  const [isConfirming, setConfirming] = useState(false);
  const investment = useTypedInvestment(product, investTag, isBusy);
  const { coin, min, max, available, validAmount } = investment;
  // Offered in place of the next button while `needsMoney` is set. `missing` is the gap to the
  // minimum, not to the typed amount: with a minimum of 100 and 30 available it is 70. It stays
  // undefined while the balance is unknown.
  const depositAction = useFundingAction(coin, {
    isActive: Boolean(investment.needsMoney),
    missing: available && min.minus(available),
    from: 'dual',
    openConversion: showConversionSheet,
  });
  // If the balance no longer covers the amount, the sheet goes back to the first step.
  const confirmedAmount = isConfirming ? validAmount : undefined;

  const price = useDualIndexPrice(product.base, product.quote)?.index;
  const passedStrikeNote = passedStrikeText(product, price, texts);
  // Payouts if the price ends below or above the strike price.
  const { below, above } = calculateDCFMReturn(validAmount ?? 0, product);
  // Without a valid amount the payouts above are calculated for 0. Their coins are still right,
  // but the zeros would read as real results, so the amounts are blanked and only the coins are
  // passed on.
  const hideIfInvalid = ({ coin: payoutCoin, amount }: typeof below) => ({
    coin: payoutCoin,
    amount: validAmount === undefined ? undefined : amount,
  });
  // Built once for both steps, so the payouts the user confirms come from the same calculation as
  // those seen while typing. The warning about an unknown balance is part of it and therefore
  // appears in both steps too.
  const possiblePayouts = (
    <>
      <View style={style.ways}>
        <Text style={style.caption}>{st('dual_ends_on', { date: date(product.expire_time) })}</Text>
        <PayoutComparison
          type={product.dual_type}
          strike={product.strike}
          below={hideIfInvalid(below)}
          above={hideIfInvalid(above)}
          price={price}
        />
        {passedStrikeNote && <Text style={style.passed}>{passedStrikeNote}</Text>}
      </View>
      {available === undefined && <BalanceUnknown />}
    </>
  );
  const yearlyRateRow = { title: st('flexible_apr'), value: rate(product.annualizedValue) };

  // From here on the amount is known to be a string, so the title, the row and the button all use
  // one and the same value.
  if (confirmedAmount !== undefined)
    return (
      <SheetFrame
        title={title(product)}
        onClose={onDone}
        onBack={() => setConfirming(false)}
        actions={[
          {
            text: st('earn_invest_amount', { amount: amountText(confirmedAmount, coin) }),
            loading: isBusy,
            onPress: () => onInvest(confirmedAmount),
          },
        ]}
      >
        <View style={style.matter}>
          <BoostNote product={product} />
          {possiblePayouts}
          <ParamsList
            omitEmpty
            data={[
              { title: st('trade_investment'), value: amountText(confirmedAmount, coin) },
              yearlyRateRow,
            ]}
          />
          <Text style={style.text}>{st('dual_price_decides')}</Text>
        </View>
      </SheetFrame>
    );

  // Both conditions are needed: an amount can't be confirmed before the balance is known, even if
  // it lies within the product's limits.
  const nextAction = {
    text: st('dual_next'),
    disabled: validAmount === undefined || available === undefined,
    onPress: () => {
      // Runs on each press, so a user who goes back and continues again triggers it a second time.
      onNext();
      setConfirming(true);
    },
  };
  // The slider ends at the smaller of balance and product maximum: 250 available with a maximum of
  // 100 gives 100. A product without an upper limit has an infinite `max`; then the balance alone
  // decides, and the range row names just the minimum.
  return (
    <SheetFrame
      title={title(product)}
      onClose={onDone}
      actions={[investment.needsMoney ? depositAction : nextAction]}
    >
      <View style={style.matter}>
        <BoostNote product={product} />
        <AmountWithSlider
          decimals={investment.decimals}
          label={st('trade_investment')}
          value={investment.text}
          onChange={investment.setText}
          coin={nameOf(coin)}
          maxAmount={available && toDecimalPlaces(SafeDecimal.min(available, max), investment.decimals)}
          problem={investment.problem}
          hint={st('earn_available', { amount: balanceText(available, coin) })}
        />
        {possiblePayouts}
        <ParamsList
          omitEmpty
          data={[
            yearlyRateRow,
            {
              title: st('dual_range'),
              value: max.isFinite()
                ? st('dual_range_value', { min: num(min), max: amountText(max, coin) })
                : st('earn_amount_from', { min: amountText(min, coin) }),
            },
          ]}
        />
        <DualCoinFMPolyline product={product} />
        <LinkButton
          text={st('dual_intro_open')}
          onPress={() => {
            // Closes the sheet before the introduction page opens. The typed amount isn't passed
            // on to that page, just the product.
            onDone();
            navigate('DualIntroPage', { product_id: product.product_id, product });
          }}
        />
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.secondary },
  ways: { gap: 12 },
  caption: { ...font.body, color: t.accent },
  passed: { ...font.body, fontWeight: '600', color: t.accent },
}));
