/*
 * Offers the saved addresses of one coin in a sheet and turns the tapped one into a receiver for
 * the withdrawal. The address book is filtered by coin, and the result decides what is shown: a
 * loading view, a retry, the rows, or an offer to add an address. A tap passes the receiver and
 * the currency of the entry to `onPick`, which has to close the sheet, whereas the links to other
 * pages close it here.
 */
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import { type SavedAddress, useAddressBook } from '@/wallet/addressBook/addressBook';
import { parseInternalAccountTag } from '@/wallet/addressBook/labels';
import { AddressTexts } from '@/wallet/screens/addressBook/AddressTexts';
import type { Destination } from './useDestination';

interface Props {
  /**
   * Compared with the entries, while `displayName` only appears in the text for an empty list.
   */
  coinName: string;
  displayName: string;
  /** Must also close the sheet. `currency`: coin and chain, such as "USDT_TRC20". */
  onPick: (to: Destination, currency: string) => void;
}

/**
 * `QuantityView` tells internal transfers by `to.uid` not being `undefined`. An entry for a chain
 * must therefore leave `uid` out, as even an empty string would bring up the field for a UID.
 */
const destinationOf = ({ tag, address, memo }: SavedAddress): Destination => {
  // Entries for other users of the exchange contain the UID in their name.
  const account = parseInternalAccountTag(tag);
  // For an internal receiver, address and memo are emptied, so that the UID alone says where the
  // coins go.
  return account ? { address: '', memo: '', uid: account.uid } : { address, memo };
};

/** Saved addresses of a coin on all chains. */
export const SavedAddressList = ({ coinName, displayName, onPick }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { data, isLoading, error, refetch } = useAddressBook();
  // Stays `undefined` without data, which differs from an empty array: after loading, `undefined`
  // shows the retry, while `[]` shows the offer to add an address.
  const entries = data?.entries.filter((entry) => entry.coinName === coinName);
  // With the whitelist turned on, users can only withdraw to trusted addresses.
  const isUsable = (entry: SavedAddress) => entry.isTrusted || !data?.isWhiteListOn;
  // Returns a handler, so `open('AddressAddPage')` can be passed as `onPress` while rendering
  // without navigating yet.
  const open = (page: 'AddressAddPage' | 'AddressBookPage') => () => {
    appSheet.dismissAll();
    navigateTo(page, { coin: coinName });
  };
  // With the whitelist on, untrusted entries stay in the list but are dimmed and can't be pressed,
  // and the tip above them tells why.
  return (
    <SingleChooseSheet
      title={st('withdraw_address_book')}
      onClose={appSheet.dismissAll}
      data={
        <>
          {data?.isWhiteListOn && <HorizontalTips text={st('wallet_refused_trusted')} />}
          {isLoading && <LoadingView style={{ height: 68 }} />}
          {!isLoading && !entries && <InlineRetry imageScale={0.4} error={error} onRetry={refetch} />}
          {entries?.map((entry) => (
            <TouchableOpacity
              key={entry.addressId}
              disabled={!isUsable(entry)}
              onPress={() => onPick(destinationOf(entry), entry.currency)}
              style={[style.row, !isUsable(entry) && style.disabledRow]}
            >
              <AddressTexts entry={entry} />
            </TouchableOpacity>
          ))}
          {entries?.length === 0 && (
            <EmptyComponent
              drawing="sheet"
              text={st('address_book_pick_none', { coin: displayName })}
              imageScale={0.4}
              buttonText={st('address_book_add')}
              onPress={open('AddressAddPage')}
            />
          )}
          {Boolean(entries?.length) && (
            <LinkButton text={st('address_book_manage')} isSubtle onPress={open('AddressBookPage')} />
          )}
        </>
      }
    />
  );
};

const styles = createStyles(() => ({
  row: { minHeight: 60, justifyContent: 'center' },
  disabledRow: { opacity: 0.5 },
}));
