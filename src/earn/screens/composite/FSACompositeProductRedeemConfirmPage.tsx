/*
 * Shows what a redemption from the chosen parts of a portfolio pays out, lets the user adjust the
 * amounts, and sends it. The part ids from the route and the loaded parts are joined into `lines`,
 * and the total, the maximum fee, the profit and the request are all derived from these, so they
 * agree with each other. An adjustment made in the sheet goes into local state, which rebuilds the
 * lines, and through a callback to the previous page. Without part ids in the route, the selection
 * is shown instead.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { navigate } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { lastInvestments } from '@/earn/composite/compositeQueries';
import { effectiveInvestmentTimes, maxFeeOfParts } from '@/earn/composite/maxFeeOfParts';
import { type PortfolioPart, hasInvestment, investedInPart, limitsOf, sumOf } from '@/earn/composite/parts';
import { earnLockKey } from '@/earn/money/changeEarn';
import { redeem } from '@/earn/money/redeem';
import { useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { orNaN } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { PartSelection } from './FSACompositeProductRedeemSelectPage';
import { PartRow } from './PartRow';
import { type Portfolio, PortfolioPage } from './PortfolioPage';
import type { RedeemedPart } from './routes';
import { useCoinFormatters } from './useCoinFormatters';

/** Whether the user can redeem less than the whole investment: it must exceed the minimum that has to stay invested. */
const isDivisible = (part: PortfolioPart) => {
  // Without a minimum remainder, 0 is used, so a positive maximum is enough. The comparison is
  // strict: with a remainder of 10, a maximum of 100 is divisible, but a maximum of 10 isn't, as
  // redeeming any of it would leave less than 10.
  const { minRemainder = 0, max } = limitsOf(part).redeem;
  return max.greaterThan(minRemainder);
};

/**
 * The product id is omitted because the loaded `product` of the portfolio already carries it.
 */
type ConfirmationProps = Portfolio & Omit<RouteParams['FSACompositeProductRedeemConfirmPage'], 'productId'>;

const RedemptionConfirmation = ({ product, parts, partIds, ...selection }: ConfirmationProps) => {
  const style = useStyle(styles);
  const { st, plainAmount, formatAmount, maxFeeText } = useCoinFormatters(product.coin);
  // The lock belongs to the whole portfolio, with the same key that the portfolio's page uses to
  // disable its change button. While it is held, the button shows a loading state and the rows
  // can't be tapped, so the amounts stay as they were sent.
  const isBusy = useBusy(earnLockKey(product.product_id));
  // Asks for the times of all parts, not just the selected ones, so the query is independent of
  // the selection. The button stays disabled while this loads, because the fee depends on it.
  const { data: timesByProduct, isLoading } = useQuery(
    lastInvestments(parts.map((part) => part.product.product_id)),
  );
  const getDisplayedProduct = useDisplayedProduct(product);
  // Amounts that the user has changed, by product. The previous page stores them, too, for when the user comes back to this one.
  const [changes, setChanges] = useState(selection.changes ?? {});
  // Keeps the order of `parts`, not that of `partIds`. A selected part that no longer has an
  // investment is dropped, and if no line is left, the button is disabled.
  const lines = parts
    .filter((part) => partIds.includes(part.product.product_id) && hasInvestment(part))
    .map((part) => {
      // An entry in `changes` replaces the defaults below. With 50 invested, a change to 20
      // without profit gives a line of 20 that leaves the profit unclaimed. A change to 50 without
      // profit still claims it, because the amount equals the investment.
      const investedAmount = investedInPart(part);
      // By default, everything is redeemed.
      const { amount = investedAmount.toFixed(), withProfit = true } = changes[part.product.product_id] ?? {};
      // Redeeming everything always claims the profit, too.
      return { part, product: part.product, amount, withProfit: withProfit || investedAmount.equals(amount) };
    });
  // Covers just the redeemed amounts. The profit is summed separately and shown in a row of its
  // own.
  const total = sumOf(lines.map(({ amount }) => amount));
  // Fees decrease with the time since the last investment.
  const maxFee = maxFeeOfParts(lines, {
    investmentTimes: effectiveInvestmentTimes(product, timesByProduct),
    now: now(),
  });
  // Lines that leave their profit unclaimed are skipped: with profits of 2 and 3, and the second
  // one left out, this is 2.
  const profit = sumOf(
    lines.filter(({ withProfit }) => withProfit).map(({ part }) => orNaN(part.unclaimed?.amount)),
  );
  // The sheet starts with the values of the line, in which the defaults are filled in already,
  // because a part that was never changed has no entry in `changes`.
  const modify = (part: PortfolioPart, { amount, withProfit }: RedeemedPart) =>
    openLazySheet(() => import('./RedeemModifySheet'), {
      part,
      amount,
      withProfit,
      // Replaces the entry of this part as a whole and keeps those of the others. It copies the
      // record, as React wouldn't render again for the same object.
      onConfirmed: (change: RedeemedPart) => {
        const newChanges = { ...changes, [part.product.product_id]: change };
        setChanges(newChanges);
        // Passes on the new record itself, because `changes` in this closure still holds the old
        // one after `setChanges`. The callback is optional in the route.
        selection.onChange?.(newChanges);
      },
    });
  // The form is taken before the request is awaited, as the user may navigate in the meantime.
  // What `leaveFor` returns afterwards decides whether the result page may open.
  const send = async () => {
    // Leaving the form also removes the page on which the parts were selected.
    const form = currentForm('FSACompositeProductRedeemSelectPage');
    const outcome = await redeem({
      tag: StakingModuleTag.fsArbitrageV2,
      displayedProduct: getDisplayedProduct(),
      lines,
      portfolioId: product.product_id,
      withProfit: lines.filter((line) => line.withProfit).map((line) => line.product.product_id),
    });
    // After a definite failure the page stays open with its amounts, so that the user can try
    // again.
    if (!mayHaveSucceeded(outcome)) return;
    const { product_id: productId } = product;
    // Leaves the form even if the outcome is uncertain, so that the same redemption isn't easily
    // sent twice. The result page needs an accepted outcome, too. It gets the total less the
    // maximum fee: 50 with a fee of 0.5 gives 49.5.
    const wasFormOpen = form.leaveFor('FSArbitrageV2Deposit', { productId });
    // The money is in the balance. The result page shows the minimum payout, and suggests what to do with it.
    if (outcome.status === 'accepted' && wasFormOpen)
      navigate('FSAResultPage', { productId, amount: total.minus(maxFee).toFixed() });
  };
  return (
    <>
      <ScrollView contentContainerStyle={style.page}>
        <View style={style.head}>
          <Text style={style.note}>{st('fsa_composite_redeem_total')}</Text>
          <Text style={style.total}>{formatAmount(total)}</Text>
        </View>
        <ParamsList
          data={[
            {
              title: st('earn_redeem_fee'),
              value: isLoading ? '--' : maxFeeText(maxFee),
            },
            { title: st('fsa_composite_profit_too'), value: formatAmount(profit) },
            { title: st('earn_claim_to'), value: st('earn_claim_account') },
          ]}
        />
        {lines.some(({ part }) => isDivisible(part)) && (
          <Text style={style.note}>{st('fsa_composite_modify_note')}</Text>
        )}
        {lines.map(({ part, amount, withProfit }) => (
          <PartRow
            key={part.product.product_id}
            product={part.product}
            note={st('fsa_composite_of', { amount: formatAmount(investedInPart(part)) })}
            end={{ value: plainAmount(amount) }}
            onPress={isBusy || !isDivisible(part) ? undefined : () => modify(part, { amount, withProfit })}
          />
        ))}
      </ScrollView>
      <SheetFooter
        actions={[
          {
            text: st('earn_redeem_amount', { amount: formatAmount(total) }),
            loading: isBusy,
            // The user must see the fee before confirming.
            disabled: !lines.length || isLoading,
            // The promise is dropped because the button takes its loading state from the lock, not
            // from this call.
            onPress: () => void send(),
          },
        ]}
      />
    </>
  );
};

/** Confirms which amounts are redeemed from a portfolio, and the fee. */
export default function FSACompositeProductRedeemConfirmPage() {
  const st = useStr();
  // What remains in `selection` are the optional earlier changes and the callback that reports new
  // ones.
  const { productId = '', partIds, ...selection } = useParams('FSACompositeProductRedeemConfirmPage') ?? {};
  // Links don't contain the parts.
  if (!partIds) return <PartSelection productId={productId} pageType="redeem" />;
  // The confirmation is a component of its own because its hooks need the loaded portfolio, which
  // is only available inside this callback.
  return (
    <PortfolioPage title={st('redeem')} productId={productId}>
      {(portfolio) => <RedemptionConfirmation {...portfolio} {...selection} partIds={partIds} />}
    </PortfolioPage>
  );
}

const styles = createStyles((t) => ({
  page: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  head: { alignItems: 'center', gap: 4, paddingVertical: 12 },
  total: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { ...font.label, color: t.secondary },
}));
