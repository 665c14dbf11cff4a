import { StackActions, useNavigation } from '@react-navigation/native';
import { ScrollView, Text, View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { lastInvestments } from '@/earn/composite/compositeQueries';
import { hasInvestment, investedInPart, sumOf } from '@/earn/composite/parts';
import { planPortfolioChange } from '@/earn/composite/planPortfolioChange';
import { earnLockKey } from '@/earn/money/changeEarn';
import { changePortfolio } from '@/earn/money/changePortfolio';
import { feeLines } from '@/earn/products/redemptionFees';
import { useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { BulletPointListView } from '@/earn/views/BulletPointListView';
import { now } from '@/network/clock/now';
import { orNaN } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { PartSelection } from './FSACompositeProductRedeemSelectPage';
import { PartRow } from './PartRow';
import { type Portfolio, PortfolioPage } from './PortfolioPage';
import { ProposalColumns, ProposalRow } from './ProposalRow';
import { useCoinFormatters } from './useCoinFormatters';

// A portfolio invests the user's money in several earn products, its "parts".

/** `partIds`: the parts that are redeemed completely. */
const ChangeConfirmation = ({ product, parts, partIds }: Portfolio & { partIds: readonly string[] }) => {
  const style = useStyle(styles);
  const num = useNum();
  const navigation = useNavigation();
  const { st, plainAmount, coin, formatAmount, maxFeeText } = useCoinFormatters(product.coin);
  const { product_id: productId } = product;
  const getDisplayedProduct = useDisplayedProduct(product);
  const isBusy = useBusy(earnLockKey(productId));
  const { data: investmentTimes, isLoading } = useQuery(
    lastInvestments(parts.map((part) => part.product.product_id)),
  );
  // The redemption fee depends on the time of the investment, and determines how much can be reinvested.
  if (isLoading) return <FullScreenLoading />;
  const isRedeemed = (id: string) => partIds.includes(id);
  const redeemedParts = parts.filter((part) => isRedeemed(part.product.product_id) && hasInvestment(part));
  const otherParts = parts.filter((part) => !isRedeemed(part.product.product_id));
  // Redeeming everything from a part also claims its profit.
  const profit = sumOf(redeemedParts.map(({ unclaimed }) => orNaN(unclaimed?.amount)));
  // `split`: what each of the other parts receives of the payout. `remainder`: what none of them accepts.
  const { maxFee, payout, split, remainder } = planPortfolioChange({
    redeemedParts,
    otherParts,
    investmentTimes,
    now: now(),
  });
  const send = async () => {
    // Leaving the form also removes the page on which the parts were selected.
    const form = currentForm('FSACompositeProductRedeemSelectPage');
    const outcome = await changePortfolio({
      portfolioId: productId,
      displayedProduct: getDisplayedProduct(),
      redeemedLines: redeemedParts.map((part) => ({ product: part.product, amount: investedInPart(part) })),
      investedLines: split,
    });
    if (mayHaveSucceeded(outcome)) form.leaveFor('FSArbitrageV2Deposit', { productId });
    // Redeeming succeeded and investing failed, so the money is in the balance and can be invested from there.
    else if (outcome.status === 'rejected' && outcome.done > 0)
      navigation.dispatch(
        StackActions.replace('FSACompositeProductInvestPage', {
          productId,
          amount: payout.toFixed(),
          plan: Object.fromEntries(split.map((entry) => [entry.product.product_id, entry.amount])),
        }),
      );
  };
  return (
    <>
      <ScrollView contentContainerStyle={style.page}>
        <Text style={style.title}>{st('fsa_composite_leaves')}</Text>
        {redeemedParts.map((part) => (
          <PartRow
            key={part.product.product_id}
            product={part.product}
            end={{ value: plainAmount(investedInPart(part)) }}
          />
        ))}
        <Text style={style.title}>{st('fsa_composite_goes_to')}</Text>
        {split.length > 0 ? (
          <View style={style.list}>
            <ProposalColumns coin={coin} />
            {split.map((entry) => (
              <ProposalRow key={entry.product.product_id} entry={entry} />
            ))}
            {/* The fee periods begin again with the new investment. */}
            <BulletPointListView list={feeLines(product, { st, num })} />
          </View>
        ) : (
          // The other parts accept no more money. Not shown if there is nothing to redeem, such as after the same change was sent.
          redeemedParts.length > 0 && <Text style={style.note}>{st('fsa_composite_no_room')}</Text>
        )}
        <ParamsList
          omitEmpty
          data={[
            {
              title: st('earn_redeem_fee'),
              value: maxFeeText(maxFee),
            },
            {
              title: st('fsa_composite_rest'),
              value: remainder.isZero() ? undefined : formatAmount(remainder),
            },
            {
              title: st('fsa_composite_profit_too'),
              value: profit.isZero() ? undefined : formatAmount(profit),
            },
          ]}
        />
        {split.length > 0 && <Text style={style.note}>{st('fsa_composite_change_warning')}</Text>}
      </ScrollView>
      <SheetFooter
        actions={[
          {
            text: st('fsa_composite_change'),
            loading: isBusy,
            disabled: !redeemedParts.length || !split.length,
            onPress: () => void send(),
          },
        ]}
      />
    </>
  );
};

/** Confirms a portfolio change: some parts are redeemed and the money is invested in others, in one step. */
export default function FSACompositeProductChangePortfolioConfirmPage() {
  const st = useStr();
  const { productId = '', partIds } = useParams('FSACompositeProductChangePortfolioConfirmPage') ?? {};
  // Links don't contain the parts.
  if (!partIds) return <PartSelection productId={productId} pageType="change" />;
  return (
    <PortfolioPage title={st('fsa_composite_change')} productId={productId}>
      {(portfolio) => <ChangeConfirmation {...portfolio} partIds={partIds} />}
    </PortfolioPage>
  );
}

const styles = createStyles((t) => ({
  page: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  list: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
}));
