import BookUser from 'lucide-react-native/icons/book-user';
import ScanLine from 'lucide-react-native/icons/scan-line';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { errorAnnouncement, ErrorText, useAnnouncement } from '@/component/text/ErrorText';
import type { WalletCoin } from '@/wallet/terms';
import { AmountField } from '@/wallet/views/AmountField';
import type { InternalAccount } from '@/wallet/withdrawal/withdrawal';
import { ImitationWarning } from './ImitationWarning';
import { InternalAccountBadge } from './InternalAccountBadge';
import { OwnWalletRecipient } from './OwnWalletRecipient';
import { ReceiverField } from './ReceiverField';
import type { WithdrawForm } from './useWithdrawForm';

interface Props {
  coin: WalletCoin;
  form: WithdrawForm;
  /** The recipient is the user's own on-chain wallet, and can't be changed. */
  isToWallet: boolean;
  onScan: () => void;
  onBook: () => void;
}

interface ReceiverProps {
  /** `undefined` while loading. */
  account: InternalAccount | undefined;
  uid: string;
  /** Removes the recipient, so that another one can be entered. */
  onLeave: () => void;
}

/**
 * The recipient. Once found, screen readers announce the name: on iOS by `useAnnouncement`, elsewhere by `errorAnnouncement`,
 * which makes the text a live region.
 */
const Receiver = ({ account, uid, onLeave }: ReceiverProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  useAnnouncement(account && `${st('withdraw_receiver')}: ${account.nickname}, UID ${account.uid}`);
  return (
    <>
      <View {...errorAnnouncement} style={style.recipient}>
        <Text style={style.label}>{st('withdraw_receiver')}</Text>
        {account ? (
          <View style={style.names}>
            <InternalAccountBadge account={account} style={style.badge} />
            <Text style={style.uid}>{`UID ${account.uid}`}</Text>
          </View>
        ) : (
          <Text style={style.uid}>{`UID ${uid}`}</Text>
        )}
      </View>
      <TouchableOpacity aria-label={st('withdraw_receiver_other')} onPress={onLeave} style={style.icon}>
        <X size={20} color={secondary} />
      </TouchableOpacity>
    </>
  );
};

/** Fields for recipient and amount. */
export const QuantityView = ({ coin, form, isToWallet, onScan, onBook }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `to.uid` is set for transfers to other users of the exchange, and empty until it is entered.
  const { to, amount, problems, maxAmount } = form;
  // Recipients from the address book also have a `uid`, but are shown without a field to type it.
  const isEnteringUid = form.isToUser && !form.receiver;
  const book = (
    <TouchableOpacity aria-label={st('withdraw_address_book')} onPress={onBook} style={style.icon}>
      <BookUser size={20} color={accent} />
    </TouchableOpacity>
  );
  return (
    <View style={style.fields}>
      {isToWallet ? (
        <OwnWalletRecipient coin={coin} address={to.address} problems={problems} />
      ) : to.uid === undefined ? (
        <>
          <FormField
            label={st('withdraw_address')}
            value={to.address}
            onChange={form.enterAddress}
            error={problems.address}
            button={
              <>
                <TouchableOpacity aria-label={st('word_scan_a_code')} onPress={onScan} style={style.icon}>
                  <ScanLine size={20} color={accent} />
                </TouchableOpacity>
                {book}
              </>
            }
          />
          <ImitationWarning address={to.address} />
          {form.takesMemo && (
            <FormField
              label={st('withdraw_memo')}
              value={to.memo}
              onChange={form.enterMemo}
              error={problems.memo}
              hint={st('withdraw_memo_hint')}
            />
          )}
        </>
      ) : (
        <View style={[style.line, !isEnteringUid && style.foundRecipient]}>
          {isEnteringUid ? (
            <View style={style.field}>
              <ReceiverField form={form} />
            </View>
          ) : (
            <Receiver account={form.receiver} uid={to.uid} onLeave={form.leaveReceiver} />
          )}
          {/* Keeps its place when the recipient is found, so that keyboard users don't lose focus. */}
          <View style={isEnteringUid && style.besideField}>{book}</View>
        </View>
      )}
      {to.uid !== undefined && !isEnteringUid && problems.address !== undefined && (
        <ErrorText style={style.wrong}>{problems.address}</ErrorText>
      )}
      <AmountField
        label={st('withdraw_amount')}
        value={amount}
        onChange={form.enterAmount}
        coin={coin.display_name}
        maxAmount={maxAmount}
        problem={problems.amount}
        hint={form.valueText}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 16 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  line: { flexDirection: 'row' },
  field: { flex: 1 },
  besideField: { marginTop: 2 },
  foundRecipient: {
    minHeight: 64,
    alignItems: 'center',
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  recipient: { flex: 1, gap: 4, paddingVertical: 8 },
  names: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  badge: { flexShrink: 1 },
  label: { ...font.label, color: t.secondary },
  uid: { ...font.body, color: t.secondary },
  wrong: { marginTop: -8, ...font.label, color: t.error },
}));
