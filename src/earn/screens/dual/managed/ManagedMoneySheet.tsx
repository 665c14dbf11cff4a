import { useState } from 'react';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { changeManaged, managedDedupeKeyOf } from '@/earn/dual/managed/changeManaged';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { managedProducts } from '@/earn/dual/managed/managedProducts';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { AmountForm } from '@/earn/screens/product/AmountForm';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';
import { type ManagedPageName, managedPages } from './managedPages';

interface Props {
  pageName: ManagedPageName;
  /** The product when the sheet was opened. The sheet shows its current state. */
  product: ManagedProduct;
  action: 'invest' | 'redeem';
  onDone: () => void;
}

/** Invests in a managed product, which makes dual investments for the user, or redeems from it. */
export default function ManagedMoneySheet({ pageName, action, onDone, ...props }: Props) {
  const { st, amountText, balanceText, rate } = useDualTexts();
  const [text, setText] = useState('');
  const { kind, invest: investOperation, tips } = managedPages[pageName];
  const { data } = useQuery(managedProducts(kind));
  const product =
    data?.products.find(({ product_id }) => product_id === props.product.product_id) ?? props.product;
  // If the product changes right before a tap, the user has confirmed its previous state.
  const getDisplayedProduct = useSettledValue(product, { displayedText: JSON.stringify(product) });
  const { coin, amount: invested, invest_min, invest_max, apr } = product;
  const isRedemption = action === 'redeem';
  const operation = isRedemption ? 'redeem' : investOperation;
  // The spot account, despite the name.
  const availableAmount = useTransferableAmount('BOT_ACCOUNT', coin);
  const available = availableAmount === undefined ? undefined : new SafeDecimal(availableAmount);
  const remainingQuota = new SafeDecimal(invest_max ?? Infinity).minus(invested);
  // The minimum applies to the first investment only.
  const minInvestment = new SafeDecimal(Number(invested) > 0 ? 0 : invest_min);
  // Redemptions are limited by the user's investment, investments by the product's remaining quota and the balance.
  const limits = isRedemption
    ? { min: new SafeDecimal(0), max: new SafeDecimal(invested), isRedemption: true }
    : { min: minInvestment, max: remainingQuota, available };
  const send = async (amount: string) => {
    // The text for a redemption names no amount: running dual investments can delay the payout, and change its amount.
    const successText = isRedemption
      ? st('fm_staking_success', { action: st('redeem') })
      : st('earn_invested_done', { amount: amountText(amount, coin) });
    const outcome = await changeManaged(operation, getDisplayedProduct(), amount, successText);
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountForm
      // Other products are blocked around midnight UTC, while their profits are paid out.
      isNeverPaused
      product={product}
      // Despite its id, `sr_condition_tip_detail` means "Invest".
      title={st(isRedemption ? 'redeem' : 'sr_condition_tip_detail')}
      action={(amount) => st(isRedemption ? 'earn_redeem_amount' : 'earn_invest_amount', { amount })}
      text={text}
      onChange={setText}
      limits={limits}
      // Entered by the button "All". Unlike the maximum in `limits`, it never exceeds the available balance.
      maxAmount={isRedemption ? invested : SafeDecimal.min(remainingQuota, orNaN(available)).toFixed()}
      hint={
        isRedemption
          ? st('earn_invested', { amount: amountText(invested, coin) })
          : st('earn_available', { amount: balanceText(available, coin) })
      }
      rows={[{ title: st('flexible_apr'), value: isRedemption ? undefined : rate(apr) }]}
      dedupeKey={managedDedupeKeyOf(operation, product, parseTypedAmount(text))}
      onSend={(amount) => void send(amount)}
      onDone={onDone}
    >
      {!isRedemption && <HorizontalTips text={tips.map((tip) => st(tip)).join(' ')} />}
    </AmountForm>
  );
}
