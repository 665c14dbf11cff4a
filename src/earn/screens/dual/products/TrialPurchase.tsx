/*
 * Shows a single confirmation step for a fixed amount of trial money. Unlike the purchase with own
 * money, it has no input, balance or limits to check: the amount comes straight from `trialMoney`
 * and goes to `onInvest` unchanged.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { investedCoinOf } from '@/earn/dual/figures';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { TrialPromise } from '@/earn/screens/dual/trial/TrialPromise';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { BoostNote } from './BoostNote';
import type { PurchaseProps } from './OwnPurchase';

/** Confirms an investment of trial money, whose amount can't be changed. */
export const TrialPurchase = ({
  product,
  trialMoney,
  isBusy,
  onInvest,
  onDone,
}: PurchaseProps & { trialMoney: TrialMoney }) => {
  const { st, rate, amountText, title } = useDualTexts();
  const style = useStyle(styles);
  // The button is enabled only if this converts to a number above 0. Writing the check as `!(x >
  // 0)` also covers text that isn't a number: it becomes NaN, for which `x <= 0` would be false
  // and leave the button enabled.
  const amount = trialMoney.invest_amount;
  const displayedAmount = amountText(amount, investedCoinOf(product, product.dual_type).coin);
  return (
    <SheetFrame
      title={title(product)}
      onClose={onDone}
      actions={[
        {
          text: st('earn_invest_amount', { amount: displayedAmount }),
          loading: isBusy,
          disabled: !(Number(amount) > 0),
          // Passes the raw amount, since `displayedAmount` is formatted for reading.
          onPress: () => onInvest(amount),
        },
      ]}
    >
      <View style={style.matter}>
        <BoostNote product={product} />
        <TrialPromise trialMoney={trialMoney} product={product} />
        <ParamsList
          omitEmpty
          data={[
            { title: st('trade_investment'), value: displayedAmount },
            { title: st('flexible_apr'), value: rate(product.annualizedValue) },
          ]}
        />
        <Text style={style.text}>{st('dcfm_trial_fund_can_not_modify')}</Text>
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
