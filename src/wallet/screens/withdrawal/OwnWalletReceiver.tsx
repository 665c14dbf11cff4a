/*
 * Presents a fixed receiver address in a read-only box, with the form's address error beneath it.
 * If the form reports the address as untrusted, a link leads on: to the address book if the
 * address is already saved for this currency, otherwise to the page for adding it, prefilled and
 * marked as trusted. The address book only decides where the link goes; whether it appears is up
 * to the form.
 */
import Wallet from 'lucide-react-native/icons/wallet';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { ErrorText } from '@/component/text/ErrorText';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import type { WithdrawForm } from './useWithdrawForm';

interface Props {
  /**
   * Unpacked so that the local `coin` is the `coinName` string, while `currency` stands for coin
   * and chain together.
   */
  coin: ChainCoin;
  address: string;
  /**
   * The error text and the `isUntrusted` flag are checked separately, so neither needs the other
   * to be shown.
   */
  problems: WithdrawForm['problems'];
}

/** Shows the user's own on-chain wallet as receiver. If only trusted addresses are allowed, offers to add it to them. */
export const OwnWalletReceiver = ({ coin: { coinName: coin, currency }, address, problems }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // A saved address can't be added again, only trusted in the address book.
  const isSaved = useAddressBook().data?.entries.some(
    (entry) => entry.address === address && entry.currency === currency,
  );
  // `isSaved` needs both address and currency to match. The same address saved for another chain
  // therefore counts as not saved, and the link opens the page for adding it.
  return (
    <View>
      <View style={style.box}>
        <Wallet size={20} color={accent} />
        <View style={style.words}>
          <Text style={style.name}>{st('withdraw_own_wallet')}</Text>
          <Text selectable style={style.address}>
            {address}
          </Text>
        </View>
      </View>
      {problems.address !== undefined && <ErrorText style={style.wrong}>{problems.address}</ErrorText>}
      {problems.isUntrusted && (
        <LinkButton
          text={st('withdraw_own_wallet_trust')}
          onPress={() =>
            isSaved
              ? navigate('AddressBookPage')
              : navigate('AddressAddPage', { coin, currency, address, isTrusted: true })
          }
        />
      )}
    </View>
  );
};

/**
 * Addresses have no spaces to wrap at, so `break-all` lets them break at any character within the
 * narrow width.
 */
const styles = createStyles((t) => ({
  box: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  words: { flex: 1, gap: 4 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  address: { maxWidth: 168, ...font.label, color: t.secondary, wordBreak: 'break-all' },
  wrong: { marginTop: 8, ...font.label, color: t.error },
}));
