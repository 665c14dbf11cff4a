/*
 * Shows the account details of a bank transfer as a list of tappable rows. `BankDetailRows` takes
 * label and value pairs from `useTransferInfoConfig`, skips pairs without a value, and makes a
 * button of each remaining one that hands its value to `copyText`. The labels also serve as React
 * keys, so they must differ from each other.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';
import type { BankDetails } from '@/wallet/fiat/bankTransfers';

/** Account details that a bank transfer needs. */
const useTransferInfoConfig = (bank: BankDetails) => {
  // This makes the function a hook too, so it has to run on each render. The call inside the JSX
  // of `BankDetailRows` meets that, as it depends on no condition.
  const st = useStr();
  // The order here is the order on the screen. Missing values stay in the list and are dropped
  // during rendering: without a `bic`, three rows appear.
  return [
    { label: st('bank_transfer_deposit2_bank_name'), value: bank.name },
    { label: st('bank_transfer_deposit2_bank_address'), value: bank.address },
    { label: st('bank_transfer_deposit2_iban'), value: bank.iban },
    { label: st('bank_transfer_deposit2_bic'), value: bank.bic },
  ];
};

/** Account details of a transfer. A tap copies a value. */
export const BankDetailRows = ({ bank }: { bank: BankDetails }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.rows}>
      {useTransferInfoConfig(bank).map(
        ({ label, value }) =>
          value && (
            <TouchableOpacity
              key={label}
              role="button"
              aria-label={st('wallet_copy_value', { name: label, value })}
              onPress={() => copyText(value, st('copy_Tips'))}
              style={style.row}
            >
              <View style={style.texts}>
                <Text style={style.label}>{label}</Text>
                <Text style={style.value}>{value}</Text>
              </View>
              <Copy size={20} color={secondary} />
            </TouchableOpacity>
          ),
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  rows: { paddingVertical: 8, borderRadius: corner.card, backgroundColor: t.bgSub },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1, gap: 2 },
  label: { ...font.label, color: t.secondary },
  value: { ...font.large, color: t.accent },
}));
