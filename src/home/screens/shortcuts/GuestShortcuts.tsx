import { View } from 'react-native';
import { HomeShortcuts } from './HomeShortcuts';

/** Guests have nothing above their shortcuts that would hold them. */
export default function GuestShortcuts() {
  return (
    <View style={{ paddingHorizontal: 16 }}>
      <HomeShortcuts />
    </View>
  );
}
