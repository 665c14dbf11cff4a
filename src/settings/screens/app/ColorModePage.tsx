import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { canReverse, changeColorMode, isReversedByDefault, readReversed } from '@/base/theme/themeSlice';
import { ColorMode } from '@/base/theme/tickerColors';
import { Page } from '@/component/page/Page';
import { ColorModeCard } from './ColorModeCard';
import { SwitchSettingItem } from './SwitchSettingItem';

interface ArrowProps {
  color: string;
  direction?: string;
  size?: number;
}

const ArrowIcon = ({ color, direction, size = 16 }: ArrowProps) => (
  <Svg width={size} height={size} viewBox="0 0 16 16">
    <Path
      fill={color}
      d={direction === 'up' ? 'M8 2L4 8H6V14H10V8H12L8 2Z' : 'M8 14L12 8H10V2H6V8H4L8 14Z'}
    />
  </Svg>
);

/** Selects a color mode with its stored `reversed`, as each mode has its own. */
const choose = (mode: ColorMode) => changeColorMode(mode, readReversed(mode));

/** Lets the user choose the colours of rising and falling prices. */
export default function ColorModePage() {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { colorMode, reversed, increase, decrease } = theme;
  // Each mode has two colours, which the theme's `reversed` swaps. Classic mode is `reversed` by default, so that rising prices are
  // green. So the switch below is on if `reversed` differs from the default of the mode.
  const defaultReversed = isReversedByDefault(colorMode);
  const hasSwappedColors = reversed !== defaultReversed;
  const modes = [
    { mode: ColorMode.classic, title: st('setting_color_classic') },
    { mode: ColorMode.modern, title: st('setting_color_modern') },
  ];
  return (
    <Page title={st('setting_color')}>
      <View role="radiogroup" aria-label={st('setting_color')} style={style.cards}>
        {modes.map(({ mode, title }) => (
          <ColorModeCard
            key={mode}
            {...{ theme, title, mode }}
            reversed={mode === colorMode ? reversed : readReversed(mode)}
            isSelected={mode === colorMode}
            onPress={() => choose(mode)}
          />
        ))}
      </View>
      {canReverse(colorMode) && (
        <SwitchSettingItem
          theme={theme}
          icon={ArrowUpDown}
          title={st('setting_color_reverse')}
          value={hasSwappedColors}
          onValueChange={(isOn) => changeColorMode(colorMode, isOn ? !defaultReversed : defaultReversed)}
        />
      )}
      <View style={style.legend}>
        <ArrowIcon color={increase} direction="up" />
        <Text style={[style.sample, { color: increase }]}>{st('setting_color_rise')}</Text>
        <ArrowIcon color={decrease} direction="down" />
        <Text style={[style.sample, { color: decrease }]}>{st('setting_color_fall')}</Text>
      </View>
    </Page>
  );
}

const styles = createStyles(() => ({
  cards: { padding: 16, gap: 12 },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 4, padding: 16 },
  sample: { fontSize: 14, marginEnd: 16 },
}));
