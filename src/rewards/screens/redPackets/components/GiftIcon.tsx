/*
 * Draws a gift on a round disc, both scaled from `size`: the default of 40 gives a corner radius
 * of 20 and a gift of 20.
 */
import Gift from 'lucide-react-native/icons/gift';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { packetColors } from './packetColors';

/** Icon of red packets in lists and on cards. */
export const GiftIcon = ({ size = 40 }: { size?: number }) => (
  <View style={[useStyle(styles).disc, { width: size, height: size, borderRadius: size / 2 }]}>
    <Gift size={size / 2} color={packetColors.band} />
  </View>
);

/**
 * Only the disc follows the theme; the gift keeps its color.
 */
const styles = createStyles((t) => ({
  disc: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.isLight ? '#FDECEC' : '#3A1D1E',
  },
}));
