import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Card, CardItem } from '@/component/layout/Card';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { OpenBalance } from './queryOpenBalances';

/** Titles of balances without one. "fund" stands for payment cards. */
const kindNames = {
  spot: 'word_spot',
  future: 'word_futures',
  fund: 'balance_kind_card',
  onchain: 'balance_kind_onchain',
  financialAccount: 'word_earn',
  tradeAccount: 'balance_kind_trade',
  deposit: 'word_deposit',
  cardPurchase: 'balance_kind_card_purchase',
  bankTransfer: 'balance_kind_bank_transfer',
  redPacket: 'balance_kind_red_packet',
  tripCashback: 'balance_kind_trip_cashback',
  onchainCashback: 'balance_kind_onchain_cashback',
} as const;

interface Props {
  openBalances: readonly OpenBalance[];
  /** Closes the account with these balances in it. Undefined if they prevent that. */
  onGiveUp?: () => void;
}

/** Lists the balances that prevent the account from being closed, or that the user would lose with it. */
export const OpenBalancesSheet = ({ openBalances, onGiveUp }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const num = useNum();
  return (
    <SheetContentWrap
      title={st('close_account_held_title')}
      content={
        <View style={style.content}>
          {onGiveUp && <Text style={style.text}>{st('close_account_unpriced')}</Text>}
          <Card style={style.card}>
            {openBalances.map(({ kind, title = st(kindNames[kind]), value, coin = '--', id = title }) => (
              <CardItem key={`${kind} ${id}`} title={title} subTitle={num(value, { coin })} />
            ))}
          </Card>
        </View>
      }
      cancelButton={onGiveUp && st('close_account_stay')}
      onCancel={appSheet.dismissAll}
      confirmButton={st(onGiveUp ? 'close_account_confirm' : 'got_it_title')}
      onConfirm={() => {
        appSheet.dismissAll();
        onGiveUp?.();
      }}
    />
  );
};

const styles = createStyles((t) => ({
  content: { gap: 12 },
  text: { ...font.body, color: t.secondary },
  card: { backgroundColor: t.fill },
}));
