import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { WalletCoin } from '@/trade_api/account/walletRecords';
import { DwCoinAlertView } from '../../views/DwCoinAlertView';
import { getCurrencyDisplayName, receivedOf } from '../../withdrawal/amount';
import { FactRows } from './FactRows';

interface Props {
  coin: WalletCoin;
  address: string;
  memo?: string;
  withdrawAmount: string;
  beneficiaryExchange?: string;
  beneficiaryEnName?: string;
  beneficiaryLocalName?: string;
  /** The exchange must refill its own wallet first. */
  isShortage: boolean;
  onOk: () => void;
  onCancel: () => void;
}

/** All that leaves, and where it goes, before it does. */
export const ConfirmSheet = (props: Props) => {
  const { coin, address, memo, withdrawAmount, isShortage, onOk, onCancel } = props;
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  const name = getCurrencyDisplayName(coin);
  const received = receivedOf(withdrawAmount, coin.fee);
  return (
    <SheetContentWrap
      theme={useTheme()}
      title={st('withdraw_confirm_title')}
      content={
        <View style={style.content}>
          <Text style={style.amount}>{$num(withdrawAmount, { coin: name })}</Text>
          <FactRows
            facts={[
              [st('withdraw_address'), address],
              [st('withdraw_memo'), memo],
              [st('withdraw_confirm_network'), coin.protocolDisplay],
              [st('withdraw_confirm_exchange'), props.beneficiaryExchange],
              [st('withdraw_confirm_name'), props.beneficiaryEnName],
              [st('withdraw_confirm_local_name'), props.beneficiaryLocalName],
              [st('withdraw_fee'), coin.fee === undefined ? '--' : $num(coin.fee, { coin: name })],
              [st('withdraw_received'), received === undefined ? '--' : $num(received, { coin: name })],
            ]}
          />
          {isShortage && <DwCoinAlertView tipText={st('withdraw_confirm_shortage')} />}
          <Text style={style.note}>{st('withdraw_confirm_text')}</Text>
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
  content: { gap: 16 },
  amount: {
    marginBottom: 8,
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  note: { fontSize: 12, lineHeight: 18, color: t.secondary },
}));
