import { View } from 'react-native';
import { HomeShortcuts } from './HomeShortcuts';

/** Shortcuts with their own padding, as guests have no balance section that contains them. */
export default function GuestShortcuts() {
  return (
    <View style={{ paddingHorizontal: 16 }}>
      <HomeShortcuts />
    </View>
  );
}
