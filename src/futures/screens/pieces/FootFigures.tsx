/*
 * Draws rows with a name on the left and a value at the right end. FigureTexts supplies just the
 * two texts and leaves the row to its parent, which is how ChoiceRow can use it too; FootFigures
 * stacks such rows and can turn the first into a button.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { FigureText } from '@/component/text/FigureText';

interface FigureProps {
  name: string;
  value: string;
  /** For a name that needs words. */
  explain?: () => void;
}

/** A figure's name and, at the end of the row, what it is. */
export const FigureTexts = ({ name, value, explain }: FigureProps) => {
  // The name grows and so pushes the value to the end. Its wrapper with an explanation has the
  // same flex values, so both forms line up.
  const style = useStyle(styles);
  return (
    <>
      {explain ? (
        <View style={style.asked}>
          <DottedUnderlineText value={name} onPress={explain} />
        </View>
      ) : (
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
      )}
      <FigureText style={style.value}>{value}</FigureText>
    </>
  );
};

interface Props {
  /**
   * Names serve as React keys, so they must differ within one list.
   */
  figures: readonly (readonly [name: string, value: string, explain?: () => void])[];
  /** Brings more of what the first figure tells. */
  onTransfer?: () => void;
}

/** What an order comes to, above the button that sends it: narrow rows beside the book. */
export const FootFigures = ({ figures, onTransfer }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View>
      {figures.map(([name, value, explain], place) => {
        const row = <FigureTexts name={name} value={value} explain={explain} />;
        // Only the first row can become the button, and only with onTransfer; its hitSlop widens
        // 18 to 30 for taps.
        return place === 0 && onTransfer ? (
          <TouchableOpacity
            key={name}
            role="button"
            hitSlop={{ top: 8, bottom: 4 }}
            onPress={onTransfer}
            style={style.row}
          >
            {row}
            <ArrowLeftRight size={12} color={accent} style={style.icon} />
          </TouchableOpacity>
        ) : (
          <View key={name} style={style.row}>
            {row}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 18, flexDirection: 'row', gap: 4 },
  name: { flexGrow: 1, flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  asked: { flexGrow: 1, flexShrink: 1 },
  value: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
  icon: { marginTop: 2 },
}));
