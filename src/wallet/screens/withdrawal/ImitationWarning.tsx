import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { imitatedAddress } from '@/wallet/address/imitatedAddress';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

/**
 * Warns if the receiver of a withdrawal imitates a saved address or the receiver of an earlier withdrawal, or if these failed to
 * load. Attackers create addresses with the same first and last characters, so that users confuse them.
 */
export const ImitationWarning = ({ address }: { address: string }) => {
  const st = useStr();
  const { data: addressBook } = useAddressBook();
  const { records, error } = useAllDWCoinsHistories('withdraw');
  const savedAddresses = (addressBook?.entries ?? []).map((entry) => entry.address);
  // `imitatedAddress` considers the last similar address the original. Users have checked their saved addresses, so these come
  // last.
  const knownAddresses = [...(records ?? []).flatMap((record) => record.address ?? []), ...savedAddresses];
  const original = imitatedAddress(address, knownAddresses);
  const isUnknown = !records && Boolean(error) && address !== '' && !savedAddresses.includes(address);
  if (original === undefined && !isUnknown) return null;
  return (
    // Compensates for the margin of the alert.
    <View style={{ marginTop: -12 }}>
      {original === undefined ? (
        <DwCoinAlertView tipText={st('address_not_compared')} />
      ) : (
        <DwCoinAlertView type="error" tipText={st('address_imitation', { address: original })} />
      )}
    </View>
  );
};
