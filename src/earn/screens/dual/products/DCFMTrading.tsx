import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast } from '@/component/toast/toast';
import { investedCoinOf } from '@/earn/dual/figures';
import { investDual } from '@/earn/dual/orders/investDual';
import {
  DCFMTradingFormatterInvestError as investErrorText,
  isProductUnavailable,
} from '@/earn/dual/orders/investErrors';
import { DualInvestTag, type DualProduct } from '@/earn/dual/terms';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { earnLockKey } from '@/earn/money/changeEarn';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { report } from '@/network/report/analytics';
import { DualCoinFMPolyline } from './about/DualCoinFMPolyline';
import { OwnPurchase } from './OwnPurchase';
import { TrialPurchase } from './TrialPurchase';

interface Props {
  product: DualProduct;
  /** How the investment is made, which the order stores. `dualCoin`, unless the user copies an investment from a post. */
  investTag: DualInvestTag;
  /** Set if the user invests this instead of their own money. */
  trialMoney?: TrialMoney;
  onDone: () => void;
}

/**
 * Sheet for a dual investment: the user invests a coin, and gets it back with interest at the end, or converted to another coin,
 * depending on the price. The money is the user's own, or trial money.
 */
export default function DCFMTrading({ product, investTag, trialMoney, onDone }: Props) {
  const { st, num, rate, nameOf, amountText, shortDate } = useDualTexts();
  const style = useStyle(styles);
  const [isProductGone, setProductGone] = useState(false);
  const isBusy = useBusy(earnLockKey(product.product_id));
  const { coin } = investedCoinOf(product, product.dual_type);
  // Names of the analytics events. "covered" stands for all other tags.
  const eventPrefix = investTag === DualInvestTag.dualCoin ? 'dual_invest' : 'covered_invest';

  const outcomeHandlerFor = (amount: string) => (outcome: ChangeOutcome) => {
    if (outcome.status === 'rejected' && isProductUnavailable(outcome.error)) {
      const { base, strike } = product;
      report('dual_no_product', { base, strike, source: 'app' });
      setProductGone(true);
    } else if (outcome.status === 'rejected') showErrorToast(outcome.error, investErrorText(outcome.error));
    else
      reportOutcome({
        title: st('dual_order_sent', { amount: amountText(amount, coin) }),
        content: st('dual_ends_about', { date: shortDate(product.expire_time) }),
        next: { text: st('earn_invested_see'), open: () => navigate('EarnOverviewPage') },
      })(outcome);
    // Also closes if the user has rejected a new rate (`stopped`), to select another product.
    if (outcome.status !== 'rejected') onDone();
  };
  const invest = (amount: string) => {
    report(`${eventPrefix}_confirm`);
    void investDual({ product, investTag, amount, trialMoney }, outcomeHandlerFor(amount));
  };

  if (isProductGone)
    return (
      <SheetFrame
        title={st('dcfm_product_none_title')}
        onClose={onDone}
        actions={[{ text: st('dcfm_product_invest_anew'), onPress: onDone }]}
      >
        <View style={style.matter}>
          <Text style={style.text}>
            {st('dcfm_product_none_content', {
              coin: nameOf(coin),
              price: num(product.strike),
              percent: rate(product.annualizedValue),
            })}
          </Text>
          <DualCoinFMPolyline product={product} isSoldOut />
        </View>
      </SheetFrame>
    );
  const purchaseProps = { product, isBusy, onInvest: invest, onDone };
  return trialMoney ? (
    <TrialPurchase {...purchaseProps} trialMoney={trialMoney} />
  ) : (
    <OwnPurchase {...purchaseProps} investTag={investTag} onNext={() => report(`${eventPrefix}_next`)} />
  );
}

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
