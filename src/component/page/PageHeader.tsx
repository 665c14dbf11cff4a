import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { PageTitle } from '@/component/text/PageTitle';

interface Props {
  /** A title, or tabs. */
  title: ReactNode;
  /** Buttons of 48 × 48. */
  end?: ReactNode;
}

/** Header of a page, with a back button. */
export const PageHeader = ({ title, end }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: color } = useTheme();
  const { top } = useSafeAreaInsets();
  const [endWidth, setEndWidth] = useState(0);
  const isText = typeof title === 'string' && title !== '';
  return (
    <View style={[style.bar, { marginTop: top }]}>
      <View style={isText && style.side}>
        <TouchableOpacity
          // Accepts a quick second tap, which leaves the next page, too.
          isQuick
          aria-label={st('common_back')}
          onPress={goBack}
          style={style.back}
        >
          <BackArrow size={24} color={color} />
        </TouchableOpacity>
      </View>
      {isText ? (
        <PageTitle style={style.title}>{title}</PageTitle>
      ) : (
        // Titles are empty while a page loads, and views can't contain an empty string.
        <View style={style.middle}>{title || null}</View>
      )}
      {/* Reserves the measured width of the buttons, so that a long title doesn't overlap them. */}
      <View style={isText && [style.side, style.end, { minWidth: Math.max(48, endWidth) }]}>
        <View onLayout={({ nativeEvent }) => setEndWidth(nativeEvent.layout.width)} style={style.buttons}>
          {end ?? <View style={style.back} />}
        </View>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { height: 48, flexDirection: 'row', alignItems: 'center' },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  // Equal sides center the title, unless it is too long for that.
  side: { flexGrow: 1, flexBasis: 0, minWidth: 48 },
  end: { alignItems: 'flex-end' },
  buttons: { flexDirection: 'row' },
  title: { flexShrink: 1, fontSize: 16, fontWeight: '600', color: t.accent, textAlign: 'center' },
  middle: { flex: 1 },
}));
