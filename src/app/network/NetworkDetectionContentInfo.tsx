import { Text, useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  host: string;
  contentTime: string;
  contentStatus: string;
  /** The app talks to this host. */
  currentUse: boolean;
}

/** How one host answers, in a line. */
export const NetworkDetectionContentInfo = ({ host, contentTime, contentStatus, currentUse }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Large letters leave no room for the others beside it.
  const isAbove = useWindowDimensions().fontScale > 1.2;
  return (
    <View style={style.line}>
      <Text style={[isAbove ? style.above : style.wide, style.host]}>{host}</Text>
      <Text style={[style.narrow, style.time]}>{contentTime}</Text>
      <Text style={[style.wide, style.status]}>{contentStatus}</Text>
      <Text style={[style.wide, style.status]}>{currentUse ? st('network.detection.current.use') : ''}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { minHeight: 44, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  above: { flexBasis: '100%' },
  // A long name breaks inside its column, so that the columns of all lines stand below each other.
  wide: { flex: 2, minWidth: 0 },
  narrow: { flex: 1, minWidth: 0 },
  host: { ...font.label, color: t.accent },
  time: { fontSize: 12, fontVariant: ['tabular-nums'], textAlign: 'right', color: t.secondary },
  status: { fontSize: 12, textAlign: 'right', color: t.secondary },
}));
