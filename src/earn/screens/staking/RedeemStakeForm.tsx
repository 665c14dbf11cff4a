import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Radio } from '@/component/choice/choiceList';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { redemptionDedupeKeyOf } from '@/earn/money/redeem';
import { earnKinds } from '@/earn/products/earnKinds';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import { AmountForm } from '@/earn/screens/product/AmountForm';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { useSettledProduct } from '@/earn/screens/product/useLatestProduct';
import { runningStakes, type Stake, termAt } from '@/earn/staking/stakes';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { openEarlyRedemption } from './openers';
import { redeemStake } from './redeemStake';
import { termState } from './termState';

interface Props extends ProductProps {
  onDone: () => void;
}

const Form = ({ tag, product, stakes, onDone }: Omit<Props, 'mine'> & { stakes: [Stake, ...Stake[]] }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const seen = useSettledProduct(product);
  const [chosen, setChosen] = useState<Stake>(stakes[0]);
  const current = stakes.find(({ txid }) => txid === chosen.txid);
  // If the selected stake was redeemed meanwhile, the user has to select another one.
  const stake = termAt(current ?? chosen, now());
  const [text, setText] = useState(localizedFieldText(stake.amount));
  const { product_id, coin: coinId } = product;
  const holding = { product_id, coin: coinId, amount: stake.amount };
  const limits = earnKinds[tag].limits(product, { holding }).redeem;
  const coin = SymbolDataProvider.getCoinDisplay(coinId);
  const show = (amount: SafeDecimal | string) => num(amount, { precision: 8, coin });
  const typedAmount = parseTypedAmount(text);
  const amount = new SafeDecimal(typedAmount ?? 0);
  // The fee of more than the stake contains is unknown.
  const isTooMuch = amount.greaterThan(limits.max);
  const cost = maxRedemptionFee(product, amount, { lastInvested: stake.since, now: now() });
  const choose = (key: string) => {
    const next = stakes.find(({ txid = '' }) => txid === key);
    if (!next) return;
    setChosen(next);
    setText(localizedFieldText(next.amount));
  };
  const send = (sent: string) => {
    // The next term can have started since the last render.
    const latest = termAt(stake, now());
    const redemption = { tag, stake: latest, amount: sent };
    if (latest.end > now()) openEarlyRedemption({ ...redemption, product, onConfirmed: onDone });
    else void redeemStake({ ...redemption, product: seen() }).then((isSent) => isSent && onDone());
  };
  return (
    <AmountForm
      product={product}
      title={st('redeem')}
      action={(shown) => st('earn_redeem_amount', { amount: shown })}
      text={text}
      onChange={setText}
      limits={limits}
      most={limits.max.toFixed()}
      hint={st('earn_invested', { amount: show(limits.max) })}
      rows={[
        { title: st('earn_product_term'), value: termState(stake, { st, date }) },
        { title: st('earn_redeem_fee'), value: isTooMuch ? '--' : show(cost) },
        { title: st('earn_leave_back'), value: isTooMuch ? '--' : show(amount.minus(cost)) },
      ]}
      wish={redemptionDedupeKeyOf({ product, amount: typedAmount ?? '0' }, stake.txid)}
      onSend={send}
      onDone={onDone}
      mustChoose={!current}
      header={
        (stakes.length > 1 || !current) && (
          <View style={style.choice}>
            <Text style={style.title}>{st('earn_term_choose')}</Text>
            <Radio
              items={stakes.map((one) => ({
                key: one.txid ?? '',
                name: `${show(one.amount)} · ${termState(one, { st, date })}`,
              }))}
              defaultKey={stake.txid ?? ''}
              onChange={choose}
            />
          </View>
        )
      }
    />
  );
};

/** Form for redeeming from a product with a term. Each stake has its own end and fee. */
export const RedeemStakeForm = ({ tag, product, onDone }: Props) => {
  const st = useStr();
  const question = useQuery(runningStakes(tag, product));
  const { data } = question;
  const [first, ...others] = data ?? [];
  if (first) return <Form tag={tag} product={product} stakes={[first, ...others]} onDone={onDone} />;
  return (
    <SheetFrame title={st('redeem')} onClose={onDone}>
      <PageLoadingOrError question={question} text={data && st('fsa_redeem_without_any_invest')} />
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  choice: { gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
}));
