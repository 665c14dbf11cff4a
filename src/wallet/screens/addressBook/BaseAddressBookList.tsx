/*
 * Draws saved addresses as a scrolling list in which a row can change the trust of its address or
 * ask to delete it. Neither action edits the entries in place: a request is sent, the address book
 * is reloaded, and the rows change once the caller passes new entries. While loading, a
 * placeholder replaces the whole list, and without entries the list shows a text instead.
 */
import { FlashList } from '@shopify/flash-list';
import Shield from 'lucide-react-native/icons/shield';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Trash from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { appSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { refreshAddressBook, type SavedAddress, setTrusted } from '@/wallet/addressBook/addressBook';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import { AddressTexts, addressTextsOf } from './AddressTexts';
import { DeleteAddressConfirm } from './DeleteAddressConfirm';

const Row = ({ entry }: { entry: SavedAddress }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { green, secondary } = useTheme();
  const [isBusy, setBusy] = useState(false);
  // `tag` is the stored label; `name` is the part of it that the row shows.
  const { addressId, tag, address, isTrusted } = entry;
  const { name } = addressTextsOf(entry);
  // Sends the opposite of the state in `entry`: a trusted address sends `false`. The function
  // given to `add` runs when the request completes and when it fails, so the button is enabled
  // again in both cases.
  const changeTrust = () => {
    setBusy(true);
    setTrusted(addressId, !isTrusted)
      .subscribe({ error: (error: unknown) => toast(rejectionText(error, st)) })
      .add(() => {
        setBusy(false);
        // Reloaded after errors, too, as a lost response may have been a success.
        refreshAddressBook();
      });
  };
  // Only opens the sheet; the request is sent when the user confirms there. The sheet gets the
  // stored `tag` instead of `name`, because it derives its own texts from the tag and the address.
  const remove = () =>
    appSheet.push({
      content: (
        <DeleteAddressConfirm
          {...{ tag, address, addressId }}
          refreshList={refreshAddressBook}
          onClose={appSheet.dismissAll}
        />
      ),
    });
  return (
    <View style={style.row}>
      <AddressTexts entry={entry} />
      <TouchableOpacity
        aria-label={st(isTrusted ? 'address_book_distrust' : 'address_book_trust', { tag: name })}
        disabled={isBusy}
        onPress={changeTrust}
        style={style.icon}
      >
        {isTrusted ? <ShieldCheck size={20} color={green} /> : <Shield size={20} color={secondary} />}
      </TouchableOpacity>
      <TouchableOpacity aria-label={`${st('delete')} ${name}`} onPress={remove} style={style.icon}>
        <Trash size={20} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

interface Props {
  /** Selects only the text for an empty list. For "white", the caller must pass trusted addresses only. */
  type: 'all' | 'white';
  loading: boolean;
  /**
   * Shown in the given order, without sorting or filtering. Each `addressId` has to be unique, as
   * it is the key of its row.
   */
  addressBook: SavedAddress[];
}

export const BaseAddressBookList = ({ type, loading, addressBook }: Props) => {
  const st = useStr();
  // Checked before the list is built, so that an address book that is still loading doesn't appear
  // as an empty one.
  if (loading) return <FullScreenLoading />;
  return (
    <FlashList
      data={addressBook}
      keyExtractor={({ addressId }) => addressId}
      renderItem={({ item }) => <Row entry={item} />}
      contentContainerStyle={{ paddingBottom: 16 }}
      ListEmptyComponent={
        <EmptyComponent
          text={st(type === 'all' ? 'address_book_empty' : 'address_book_white_empty')}
          style={{ paddingTop: 64 }}
        />
      }
    />
  );
};

const styles = createStyles(() => ({
  row: { minHeight: 72, flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
