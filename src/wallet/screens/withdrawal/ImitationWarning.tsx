import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { imitatedAddress } from '@/wallet/address/imitatedAddress';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

/** Warns if an address imitates a saved one, or the recipient of an earlier withdrawal. */
export const ImitationWarning = ({ address }: { address: string }) => {
  const st = useStr();
  const { data: addressBook } = useAddressBook();
  const { records = [] } = useAllDWCoinsHistories('withdraw');
  // Saved addresses come last, as originals: users have checked them.
  const knownAddresses = [...records, ...(addressBook?.entries ?? [])].flatMap(
    (entry) => entry.address ?? [],
  );
  const earlier = imitatedAddress(address, knownAddresses);
  return earlier === undefined ? null : (
    // Compensates for the margin of the alert.
    <View style={{ marginTop: -12 }}>
      <DwCoinAlertView type="error" tipText={st('address_imitation', { address: earlier })} />
    </View>
  );
};
