import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { imitatedAddress } from '@/wallet/address/imitatedAddress';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

/** Warns if an address imitates a saved one or the receiver of an earlier withdrawal, or if these failed to load. */
export const ImitationWarning = ({ address }: { address: string }) => {
  const st = useStr();
  const { data: addressBook } = useAddressBook();
  const { records, error } = useAllDWCoinsHistories('withdraw');
  const savedAddresses = (addressBook?.entries ?? []).map((entry) => entry.address);
  // Saved addresses come last, as originals: users have checked them.
  const knownAddresses = [...(records ?? []).flatMap((record) => record.address ?? []), ...savedAddresses];
  const earlier = imitatedAddress(address, knownAddresses);
  const isUnknown = !records && Boolean(error) && address !== '' && !savedAddresses.includes(address);
  if (earlier === undefined && !isUnknown) return null;
  return (
    // Compensates for the margin of the alert.
    <View style={{ marginTop: -12 }}>
      {earlier === undefined ? (
        <DwCoinAlertView tipText={st('address_not_compared')} />
      ) : (
        <DwCoinAlertView type="error" tipText={st('address_imitation', { address: earlier })} />
      )}
    </View>
  );
};
