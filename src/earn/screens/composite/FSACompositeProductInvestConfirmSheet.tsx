import { View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type CompositeInvestEntry, sortByAmount, totalOf } from '@/earn/composite/splitAmount';
import { earnLockKey } from '@/earn/money/changeEarn';
import { invest } from '@/earn/money/invest';
import { feeLines } from '@/earn/products/redemptionFees';
import { profitTimes } from '@/earn/records/profitTimes';
import { useLatestProduct, useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { BulletPointListView } from '@/earn/views/BulletPointListView';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SplitChart } from './SplitChart';
import { useCoinFormatters } from './useCoinFormatters';

interface Props {
  product: EarnProduct;
  split: readonly CompositeInvestEntry[];
  /** Total amount, if the app split it, not the user. It then identifies a repeated request, as the split can change. */
  distributedTotal?: string;
  /** Closes the sheet, after the investment or if the user cancels. */
  onDone: () => void;
}

/**
 * Asks the user to confirm an investment in a composite product: a portfolio that spreads the money over several earn products.
 * `split` contains the amount for each of them.
 */
export default function FSACompositeProductInvestConfirmSheet({
  split,
  distributedTotal,
  onDone,
  ...props
}: Props) {
  const product = useLatestProduct(StakingModuleTag.fsArbitrageV2, props.product);
  // `product` can change right before a tap. This returns the version that the user has read.
  const getDisplayedProduct = useDisplayedProduct(product);
  const { year_minute: date } = useDateFormatter();
  const { st, num, formatAmount } = useCoinFormatters(product.coin);
  const isBusy = useBusy(earnLockKey(product.product_id));
  const sortedSplit = sortByAmount(split);
  const total = totalOf(split);
  const times = profitTimes(product, now());
  const send = async () => {
    // Read before the request, as the user may open another page meanwhile.
    const form = currentForm();
    const outcome = await invest({
      tag: StakingModuleTag.fsArbitrageV2,
      displayedProduct: getDisplayedProduct(),
      lines: sortedSplit,
      portfolioId: product.product_id,
      distributedTotal,
    });
    if (!mayHaveSucceeded(outcome)) return;
    onDone();
    form.leaveFor('FSArbitrageV2Deposit', { productId: product.product_id });
  };
  return (
    <SheetFrame
      title={st('fsa_composite_confirm_title')}
      onClose={onDone}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        {
          text: st('fixed_deposit_invest'),
          loading: isBusy,
          disabled: !sortedSplit.length,
          onPress: () => void send(),
        },
      ]}
    >
      <View style={{ gap: 12 }}>
        <SplitChart split={sortedSplit} />
        <ParamsList
          omitEmpty
          data={[
            { title: st('fsa_composite_total'), value: formatAmount(total) },
            { title: st('fsa_composite_earns_from'), value: times && date(times.start) },
            { title: st('earn_free_again'), value: st('earn_free_any_time') },
          ]}
        />
        <BulletPointListView list={feeLines(product, { st, num })} />
      </View>
    </SheetFrame>
  );
}
