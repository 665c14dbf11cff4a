import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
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

interface RowProps extends FigureProps {
  onTransfer?: () => void;
}

/** The price moves all the time, and most figures stay: only those that changed are drawn. */
const Row = memo(({ onTransfer, ...figure }: RowProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  if (!onTransfer)
    return (
      <View style={style.row}>
        <FigureTexts {...figure} />
      </View>
    );
  return (
    <TouchableOpacity role="button" hitSlop={{ top: 8, bottom: 4 }} onPress={onTransfer} style={style.row}>
      <FigureTexts {...figure} />
      <ArrowLeftRight size={12} color={accent} style={style.icon} />
    </TouchableOpacity>
  );
});

interface Props {
  figures: readonly (readonly [name: string, value: string, explain?: () => void])[];
  /** Brings more of what the first figure tells. */
  onTransfer?: () => void;
}

/** What an order comes to, above the button that sends it: narrow rows beside the book. */
export const FootFigures = ({ figures, onTransfer }: Props) => (
  <View>
    {figures.map(([name, value, explain], place) => (
      <Row
        key={name}
        name={name}
        value={value}
        explain={explain}
        onTransfer={place === 0 ? onTransfer : undefined}
      />
    ))}
  </View>
);

const styles = createStyles((t) => ({
  row: { minHeight: 18, flexDirection: 'row', gap: 4 },
  name: { flexGrow: 1, flexShrink: 1, ...font.label, color: t.secondary },
  asked: { flexGrow: 1, flexShrink: 1 },
  value: { flexShrink: 1, ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  icon: { marginTop: 2 },
}));
