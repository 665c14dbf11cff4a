import { Text, View } from 'react-native';
import { RoundImageView } from '@/account/views/RoundImageView';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { FactRows } from './FactRows';

interface Props {
  account: { avatar: string; uid: string; name: string };
  coin: { name: string; amount: string };
  onOk: () => void;
  onCancel: () => void;
}

/** Which user gets the coins, before they do. */
export const InnerWithdrawReconfirm = ({ account, coin, onOk, onCancel }: Props) => {
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  return (
    <SheetContentWrap
      theme={useTheme()}
      title={st('withdraw_internal_title')}
      content={
        <View style={style.content}>
          <RoundImageView size={56} source={account.avatar} />
          <Text style={style.name}>{account.name}</Text>
          <Text style={style.amount}>{$num(coin.amount, { coin: coin.name })}</Text>
          <View style={style.facts}>
            <FactRows facts={[[st('withdraw_confirm_uid'), account.uid]]} />
          </View>
          <Text style={style.note}>{st('withdraw_internal_text')}</Text>
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={onCancel}
      confirmButton={st('button_confirm')}
      onConfirm={onOk}
    />
  );
};

const styles = createStyles((t) => ({
  content: { alignItems: 'center', gap: 8 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent, textAlign: 'center' },
  amount: {
    marginVertical: 8,
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  facts: { alignSelf: 'stretch' },
  note: { alignSelf: 'stretch', marginTop: 8, fontSize: 12, lineHeight: 18, color: t.secondary },
}));
