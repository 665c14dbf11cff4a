import BookUser from 'lucide-react-native/icons/book-user';
import ScanLine from 'lucide-react-native/icons/scan-line';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { errorAnnouncement, ErrorText, useAnnouncement } from '@/component/text/ErrorText';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { AmountField } from '@/wallet/views/AmountField';
import type { InternalAccount } from '@/wallet/withdrawal/withdrawal';
import { ImitationWarning } from './ImitationWarning';
import { InternalAccountBadge } from './InternalAccountBadge';
import { OwnWalletReceiver } from './OwnWalletReceiver';
import { ReceiverField } from './ReceiverField';
import type { WithdrawForm } from './useWithdrawForm';

interface Props {
  coin: ChainCoin;
  form: WithdrawForm;
  /** The receiver is the user's own on-chain wallet, and can't be changed. */
  isToOwnWallet: boolean;
  onScan: () => void;
  onBook: () => void;
}

interface ReceiverProps {
  /** `undefined` while loading. */
  account: InternalAccount | undefined;
  uid: string;
  /** Removes the receiver, so that another one can be entered. */
  onLeave: () => void;
}

/**
 * The receiver. Once found, screen readers announce the name: on iOS by `useAnnouncement`, elsewhere by `errorAnnouncement`,
 * which makes the text a live region.
 */
const Receiver = ({ account, uid, onLeave }: ReceiverProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  useAnnouncement(account && `${st('withdraw_receiver')}: ${account.nickname}, UID ${account.uid}`);
  return (
    <>
      <View {...errorAnnouncement} style={style.receiver}>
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

type FieldsProps = Pick<Props, 'form' | 'onScan'> & {
  /** Opens the address book. */
  bookButton: ReactNode;
};

/** Fields for an address on the chain. */
const AddressFields = ({ form, onScan, bookButton }: FieldsProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { to, problems } = form;
  return (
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
            {bookButton}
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
  );
};

/** Receiver of an internal transfer: a field for the UID, and once it was looked up, the name of the user. */
const InternalReceiver = ({ form, uid, bookButton }: Omit<FieldsProps, 'onScan'> & { uid: string }) => {
  const style = useStyle(styles);
  const { isEnteringUid, problems } = form;
  return (
    <>
      <View style={[style.line, !isEnteringUid && style.foundReceiver]}>
        {isEnteringUid ? (
          <View style={style.field}>
            <ReceiverField form={form} />
          </View>
        ) : (
          <Receiver account={form.receiver} uid={uid} onLeave={form.clearDestination} />
        )}
        {/* Keeps its place when the receiver is found, so that keyboard users don't lose focus. */}
        <View style={isEnteringUid && style.besideField}>{bookButton}</View>
      </View>
      {/* While the UID is being entered, its field shows the error. */}
      {!isEnteringUid && problems.address !== undefined && (
        <ErrorText style={style.wrong}>{problems.address}</ErrorText>
      )}
    </>
  );
};

/** Fields for receiver and amount. */
export const QuantityView = ({ coin, form, isToOwnWallet, onScan, onBook }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { to, problems } = form;
  const bookButton = (
    <TouchableOpacity aria-label={st('withdraw_address_book')} onPress={onBook} style={style.icon}>
      <BookUser size={20} color={accent} />
    </TouchableOpacity>
  );
  const receiverFields = () => {
    if (isToOwnWallet) return <OwnWalletReceiver coin={coin} address={to.address} problems={problems} />;
    // Only transfers to other users of the exchange have a `uid`, which is empty until it is entered.
    return to.uid === undefined ? (
      <AddressFields form={form} onScan={onScan} bookButton={bookButton} />
    ) : (
      <InternalReceiver form={form} uid={to.uid} bookButton={bookButton} />
    );
  };
  return (
    <View style={style.fields}>
      {receiverFields()}
      <AmountField
        label={st('withdraw_amount')}
        value={form.amount}
        onChange={form.enterAmount}
        coin={coin.display_name}
        maxAmount={form.maxAmount}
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
  foundReceiver: {
    minHeight: 64,
    alignItems: 'center',
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  receiver: { flex: 1, gap: 4, paddingVertical: 8 },
  names: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  badge: { flexShrink: 1 },
  label: { ...font.label, color: t.secondary },
  uid: { ...font.body, color: t.secondary },
  wrong: { marginTop: -8, ...font.label, color: t.error },
}));
