import { useState } from 'react';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { changeManaged, managedWishOf } from '@/earn/dual/managed/changeManaged';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { AmountForm } from '@/earn/screens/product/AmountForm';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useTransferableAmount } from '@/wallet/transfer/movable';
import { readAmount } from '@/wallet/withdrawal/amount';
import { type ManagedPageName, managedKinds } from './managedKinds';

interface Props {
  page: ManagedPageName;
  product: ManagedProduct;
  isRedemption: boolean;
  onDone: () => void;
}

/** Puts money into a managed product, or takes it out. */
export default function ManagedMoneySheet({ page, product, isRedemption, onDone }: Props) {
  const { st, money, balance, rate } = useDualWords();
  const [text, setText] = useState('');
  const { coin, amount: held, invest_min, invest_max, apr } = product;
  const kind = managedKinds[page];
  const way = isRedemption ? 'redeem' : kind.invest;
  const free = useTransferableAmount('BOT_ACCOUNT', coin);
  const available = free === undefined ? undefined : new SafeDecimal(free);
  const room = new SafeDecimal(invest_max ?? Infinity).minus(held);
  // Once something is in it, any amount can join.
  const least = new SafeDecimal(Number(held) > 0 ? 0 : invest_min);
  const limits = isRedemption
    ? { min: new SafeDecimal(0), max: new SafeDecimal(held), isHolding: true }
    : { min: least, max: room, available };
  const send = async (amount: string) => {
    const done = st(isRedemption ? 'dual_managed_redeemed' : 'dual_managed_invested', {
      amount: money(amount, coin),
    });
    const end = await changeManaged(way, product, amount, done);
    if (mayHaveSucceeded(end)) onDone();
  };
  return (
    <AmountForm
      product={product}
      title={st(isRedemption ? 'redeem' : 'sr_condition_tip_detail')}
      action={(amount) => st(isRedemption ? 'earn_redeem_amount' : 'earn_invest_amount', { amount })}
      text={text}
      onChange={setText}
      limits={limits}
      most={isRedemption ? held : SafeDecimal.min(room, orNaN(available)).toFixed()}
      hint={
        isRedemption
          ? st('earn_invested', { amount: money(held, coin) })
          : st('earn_available', { amount: balance(available, coin) })
      }
      rows={[{ title: st('flexible_apr'), value: isRedemption ? undefined : rate(apr) }]}
      wish={managedWishOf(way, product, readAmount(text))}
      onSend={(amount) => void send(amount)}
      onDone={onDone}
    >
      {!isRedemption && kind.tips.map((tip) => <HorizontalTips key={tip} text={st(tip)} />)}
    </AmountForm>
  );
}
