/*
 * Draws a vertical list of steps, with a column of dots and connecting lines beside the texts. It
 * keeps no state: the order of the array is the order on the screen.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * The title is also the React key, so it has to be unique within one timeline.
 */
interface Step {
  title: string;
  description: string;
}

/** Timeline of events. The first one is highlighted as the current step. */
export const ParagraphDate = ({ lineArray }: { lineArray: readonly Step[] }) => {
  const style = useStyle(styles);
  // A line leads from each dot to the next, so the last step has none: of three steps, indexes 0
  // and 1 get one.
  return (
    <View>
      {lineArray.map(({ title, description }, index) => (
        <View key={title} style={style.step}>
          <View style={style.track}>
            <View style={[style.dot, index === 0 && style.currentDot]} />
            {index < lineArray.length - 1 && <View style={style.line} />}
          </View>
          <View style={style.texts}>
            <Text style={style.title}>{title}</Text>
            <Text style={style.text}>{description}</Text>
          </View>
        </View>
      ))}
    </View>
  );
};

/**
 * The track is as high as its row, including the space below the texts, so the line bridges that
 * space. Its margin of -4 makes up for the top padding of 4 in the next track.
 */
const styles = createStyles((t) => ({
  step: { flexDirection: 'row', gap: 12 },
  track: { width: 12, alignItems: 'center', paddingTop: 4 },
  dot: { width: 12, height: 12, borderRadius: 6, backgroundColor: t.frame },
  currentDot: { borderWidth: 3, borderColor: t.accent, backgroundColor: t.bg },
  line: { flex: 1, width: 2, marginBottom: -4, backgroundColor: t.frame },
  texts: { flex: 1, gap: 2, paddingBottom: 16 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
}));
