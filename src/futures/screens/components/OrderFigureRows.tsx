import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface FigureProps {
  name: string;
  value: string;
  /** Opens an explanation of the name. */
  explain?: () => void;
}

/** The name of a value and, at the end of the row, the value. */
export const FigureTexts = ({ name, value, explain }: FigureProps) => {
  const style = useStyle(styles);
  return (
    <>
      {explain ? (
        <View style={style.explainedName}>
          <DottedUnderlineText value={name} onPress={explain} />
        </View>
      ) : (
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
      )}
      <ShrinkingText style={style.value}>{value}</ShrinkingText>
    </>
  );
};

interface RowProps extends FigureProps {
  onTransfer?: () => void;
}

/** Memoized, as a price update changes only a few of the rows. */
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
  /** Called for a tap on the first row, which must be the available balance. Opens a transfer that increases it. */
  onTransfer?: () => void;
}

/** Cost and size of an order, in narrow rows above the submit button. */
export const OrderFigureRows = ({ figures, onTransfer }: Props) => (
  <View>
    {figures.map(([name, value, explain], index) => (
      <Row
        key={name}
        name={name}
        value={value}
        explain={explain}
        onTransfer={index === 0 ? onTransfer : undefined}
      />
    ))}
  </View>
);

const styles = createStyles((t) => ({
  row: { minHeight: 18, flexDirection: 'row', gap: 4 },
  name: { flexGrow: 1, flexShrink: 1, ...font.label, color: t.secondary },
  explainedName: { flexGrow: 1, flexShrink: 1 },
  value: { flexShrink: 1, ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  icon: { marginTop: 2 },
}));
