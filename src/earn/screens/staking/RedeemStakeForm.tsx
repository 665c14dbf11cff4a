import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { Radio } from '@/component/choice/choiceList';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { redemptionDedupeKeyOf } from '@/earn/money/redeem';
import { earnKinds } from '@/earn/products/earnKinds';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import { AmountForm } from '@/earn/screens/product/AmountForm';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { runningStakes, type Stake } from '@/earn/staking/stakes';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { openEarlyRedemption } from './openers';
import { redeemStake } from './redeemStake';
import { termState } from './termState';
import { useSelectedStake } from './useSelectedStake';

interface Props extends ProductProps {
  onDone: () => void;
}

const Form = ({
  tag,
  product,
  stakes,
  onDone,
}: Omit<Props, 'userProduct'> & { stakes: [Stake, ...Stake[]] }) => {
  const { product_id, coin: coinId } = product;
  const { st, num, coin, maxFeeText, paybackRow } = useCoinFormatters(coinId);
  const formatAmount = (value: Numeric) => num(value, { precision: 8, coin });
  const { year_minute: date } = useDateFormatter();
  const getDisplayedProduct = useDisplayedProduct(product);
  const { stake, isSelectionMissing, selectStake, getDisplayedStake } = useSelectedStake(stakes);
  // If the selected stake was redeemed on another device, the user has to select another one, even if only one is left.
  const hasChoice = stakes.length > 1 || isSelectionMissing;
  const [typedText, setTypedText] = useState(localizedFieldText(stake.amount));
  // The limits apply to this stake only, not to everything that the user has invested in the product.
  const holding = { product_id, coin: coinId, amount: stake.amount };
  const limits = earnKinds[tag].limits(product, { holding }).redeem;
  const typedAmount = parseTypedAmount(typedText);
  const amount = new SafeDecimal(typedAmount ?? 0);
  // No fee can be calculated for more than the stake contains.
  const exceedsStake = amount.greaterThan(limits.max);
  // Fees decrease with time, so the actual one can be lower.
  const maxFee = maxRedemptionFee(product, amount, { lastInvested: stake.start, now: now() });
  const changeSelection = (key: string) => {
    const newStake = stakes.find(({ txid = '' }) => txid === key);
    if (!newStake) return;
    selectStake(newStake);
    // Only the whole amount of a stake is replaced. A part that the user has typed stays.
    if (typedText === localizedFieldText(stake.amount)) setTypedText(localizedFieldText(newStake.amount));
  };
  const send = (enteredAmount: string) => {
    // `stake` can have changed right before the tap, for example by a renewal. This is the one that the user has read.
    const displayedStake = getDisplayedStake();
    const redemption = { tag, stake: displayedStake, amount: enteredAmount };
    // Before the end of the term, another sheet shows the latest terms of the product and asks for confirmation.
    if (displayedStake.end > now()) openEarlyRedemption({ ...redemption, product, onConfirmed: onDone });
    // `redeemStake` gets the terms that this form displayed, and sends nothing if they have become worse.
    else
      void redeemStake({ ...redemption, product: getDisplayedProduct() }).then(
        (outcome) => mayHaveSucceeded(outcome) && onDone(),
      );
  };
  return (
    <AmountForm
      product={product}
      title={st('redeem')}
      action={(amountText) => st('earn_redeem_amount', { amount: amountText })}
      text={typedText}
      onChange={setTypedText}
      limits={limits}
      maxAmount={limits.max.toFixed()}
      hint={st('earn_invested', { amount: formatAmount(limits.max) })}
      rows={[
        { title: st('earn_product_term'), value: termState(stake, { st, date }) },
        { title: st('earn_redeem_fee'), value: exceedsStake ? '--' : maxFeeText(maxFee) },
        paybackRow(amount, exceedsStake ? undefined : maxFee),
      ]}
      dedupeKey={redemptionDedupeKeyOf({ product, amount: typedAmount ?? '0' }, stake.txid)}
      onSend={send}
      onDone={onDone}
      isSelectionMissing={isSelectionMissing}
      header={
        hasChoice && (
          <Radio
            items={stakes.map((eachStake) => ({
              // Unique, as all stakes without an id are merged into one.
              key: eachStake.txid ?? '',
              name: `${formatAmount(eachStake.amount)} · ${termState(eachStake, { st, date })}`,
            }))}
            defaultKey={stake.txid ?? ''}
            onChange={changeSelection}
          />
        )
      }
    />
  );
};

/** Form for redeeming from a product with a term. Each stake has its own end and fee. */
export const RedeemStakeForm = ({ tag, product, onDone }: Props) => {
  const st = useStr();
  const stakesQuery = useQuery(runningStakes(tag, product));
  const { data } = stakesQuery;
  const [firstStake, ...otherStakes] = data ?? [];
  if (firstStake)
    return <Form tag={tag} product={product} stakes={[firstStake, ...otherStakes]} onDone={onDone} />;
  return (
    <SheetFrame title={st('redeem')} onClose={onDone}>
      <PageLoadingOrError query={stakesQuery} text={data && st('fsa_redeem_without_any_invest')} />
    </SheetFrame>
  );
};
