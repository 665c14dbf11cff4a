/*
 * Shows a banner while `useArePricesLive` returns false. The outer view stays mounted either way,
 * because screen readers announce changes inside a live region that already exists.
 */
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useArePricesLive } from '@/market/quotation/useArePricesLive';

/** Notice that the displayed prices are outdated. It overlaps the content above it, so that nothing moves. */
export const StreamNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The background colour of the theme is the foreground here, as the icon and the text stand on
  // the accent colour.
  const { bg: color } = useTheme();
  const isLive = useArePricesLive();
  return (
    <View aria-live="polite" style={style.anchor}>
      {!isLive && (
        <View style={style.notice}>
          <WifiOff size={16} color={color} />
          <Text style={style.text}>{st('market_stream_lost')}</Text>
        </View>
      )}
    </View>
  );
};

/**
 * The anchor has no height, so `bottom: 12` puts the notice's lower edge 12 above it, over the
 * preceding content. `pointerEvents: 'none'` lets touches reach what is underneath.
 */
const styles = createStyles((t) => ({
  anchor: { height: 0, zIndex: 1, alignItems: 'center', pointerEvents: 'none' },
  notice: {
    position: 'absolute',
    bottom: 12,
    maxWidth: '90%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.accent,
  },
  text: { flexShrink: 1, ...font.body, color: t.bg },
}));
