/*
 * Renders one host as two lines: its name, and below it the response time, status and use, joined
 * into a single text.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface Props {
  host: string;
  /** Formatted response time, or "--". */
  contentTime: string;
  /**
   * Must be translated by the caller, as it is shown unchanged.
   */
  contentStatus: string;
  /** The app currently uses this host. */
  currentUse: boolean;
}

/** Connection status of one host. */
export const NetworkDetectionContentInfo = ({ host, contentTime, contentStatus, currentUse }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // `filter(Boolean)` drops the `false` of a host that isn't in use, so "--", "X" and `false`
  // become "-- · X", without a separator at the end.
  return (
    <View style={style.line}>
      <ShrinkingText style={style.host}>{host}</ShrinkingText>
      <Text style={style.text}>
        {[contentTime, contentStatus, currentUse && st('network.detection.current.use')]
          .filter(Boolean)
          .join(' · ')}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { minHeight: 48, justifyContent: 'center', gap: 2 },
  host: { ...font.body, color: t.accent },
  text: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
