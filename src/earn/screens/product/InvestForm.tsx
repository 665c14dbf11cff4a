import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { rateOfInvestment } from '@/earn/coupons/couponTerms';
import { rangeTexts } from '@/earn/money/amountProblem';
import { invest } from '@/earn/money/invest';
import { ordersOf } from '@/earn/money/orders';
import { hasNoCapacity } from '@/earn/products/amountLimits';
import { earnKinds, isLocked } from '@/earn/products/earnKinds';
import { profitTimes } from '@/earn/records/profitTimes';
import { openLockConfirmation } from '@/earn/screens/staking/openers';
import { reportStaking } from '@/earn/screens/staking/reportStaking';
import { percentText } from '@/earn/views/percentText';
import { termText } from '@/earn/views/termText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat } from '@/network/number/moneyFormat';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';
import { AmountForm } from './AmountForm';
import { openConfirmMoney } from './openConfirmMoney';
import type { ProductProps } from './ProductPageConfig';
import { pageConfigOf } from './productPageConfigs';
import { useDisplayedProduct } from './useLatestProduct';

/**
 * Form for investing in an earn product, such as flexible savings or a fixed deposit. `tag` is the kind of the product: its limits,
 * rates and texts are in `earnKinds`.
 */
export const InvestForm = ({
  tag,
  product,
  userProduct,
  coupon,
  onDone,
}: ProductProps & { onDone: () => void }) => {
  const st = useStr();
  const num = useNum();
  const { year_minute: date } = useDateFormatter();
  const [text, setText] = useState('');
  /** Renews the investment at the end of its term. Selected in the confirmation sheet, and kept here for when it opens again. */
  const [repeat, setRepeat] = useState(false);
  // The rates and fees that the user has read, which can change just before the tap.
  const getDisplayedProduct = useDisplayedProduct(product);
  const { investRows } = pageConfigOf(tag, product);
  const kind = earnKinds[tag];
  const limits = kind.limits(product, userProduct).invest;
  const typedAmount = parseTypedAmount(text);
  // `coupon` is already active for this product. It raises the displayed rate, but isn't sent with the investment.
  const rate = rateOfInvestment(
    (activeCoupon) => kind.yearlyRate(product, activeCoupon),
    coupon,
    typedAmount ?? 0,
    userProduct.holding?.amount ?? 0,
  );
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  // Fixed deposits, which are lent at an external exchange (`isLent`), show how much can still be invested before they sell out.
  const quotaText =
    kind.isLent && limits.max.isFinite() && st('dual_fixed_invest_range', rangeTexts(limits, product.coin));
  // No interest is calculated for sold-out products.
  const amountWithInterest = hasNoCapacity(limits) ? undefined : typedAmount;
  const time = now();
  const times = profitTimes(product, time);
  const send = async (amount: string) => {
    // Products with a term or a fee have a confirmation sheet, which sends the request itself.
    const transaction = { tag, product, amount, onConfirmed: onDone };
    if (isLocked(tag, product)) return openLockConfirmation({ ...transaction, repeat, onRepeat: setRepeat });
    if (kind.needsFeeConfirmation) return openConfirmMoney({ ...transaction, operation: 'invest' });
    reportStaking(tag, 'invest');
    const outcome = await invest({
      tag,
      displayedProduct: getDisplayedProduct(),
      lines: [{ product, amount }],
    });
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountForm
      product={product}
      title={st(kind.investLabel)}
      action={(amount) => st(kind.investAmount, { amount })}
      text={text}
      onChange={setText}
      limits={limits}
      // Entered by the button "All". Unlike the maximum in `limits`, it includes the available balance.
      maxAmount={SafeDecimal.min(limits.max, orNaN(limits.available)).toFixed()}
      hint={[
        st('earn_available', {
          amount: num(limits.available, { ...balanceFormat(limits.available, product.coin), coin }),
        }),
        quotaText,
      ]
        .filter(Boolean)
        .join('\n')}
      rows={[
        {
          title: st('flexible_apr'),
          value: rate && percentText(rate, num),
        },
        { title: st('earn_product_term'), value: termText(product, { st, num }) },
        { title: st('flexible_invest_date'), value: date(time) },
        { title: st('flexible_invest_earn_start_date'), value: times && date(times.start) },
        {
          title: st('flexible_invest_earn_issue_day1'),
          value: times?.firstProfit ? date(times.firstProfit) : undefined,
        },
        ...(investRows?.(product, amountWithInterest ?? '', { st, num, date }) ?? []),
      ]}
      dedupeKey={ordersOf([{ product, amount: typedAmount ?? '0' }])}
      onSend={(amount) => void send(amount)}
      onDone={onDone}
    />
  );
};
