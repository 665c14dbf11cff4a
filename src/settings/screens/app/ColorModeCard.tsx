import { Pressable, Text, useWindowDimensions } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import type { ColorMode } from '@/base/theme/tickerColors';
import { KLinePreview } from './KLinePreview';

interface Props {
  theme: Theme;
  title: string;
  /** Determines the pair of colors for rising and falling prices. */
  mode: ColorMode;
  isSelected: boolean;
  /** Swaps the two colors. Without this, "classic" shows rising prices in red. */
  reversed: boolean;
  onPress: () => void;
}

/** One colour convention for rising and falling prices, with a preview. */
export const ColorModeCard = ({ theme, title, mode, isSelected, reversed, onPress }: Props) => {
  const style = styles(theme);
  const { width } = useWindowDimensions();
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      aria-label={title}
      onPress={onPress}
      style={({ pressed }) => [style.card, isSelected && style.selected, pressed && style.pressed]}
    >
      <Text style={style.title}>{title}</Text>
      <KLinePreview
        reversed={reversed}
        colorMode={mode}
        // On narrow phones, leaves space for the title.
        width={Math.min(140, width - 136)}
      />
    </Pressable>
  );
};

const styles = createStyles((t) => ({
  card: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.divider,
  },
  selected: { borderWidth: 1.5, borderColor: t.velkor },
  pressed: { opacity: 0.7 },
  title: { flexShrink: 1, fontSize: 14, fontWeight: '500', color: t.accent },
}));
