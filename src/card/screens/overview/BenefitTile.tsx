/*
 * Shows a benefit as a pressable tile with an icon, a title and a line below, and runs the
 * benefit's `action` when pressed. The colours come from the theme, or from the fixed gold palette
 * if `isVip` is set.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { gold } from '@/card/views/gold/gold';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { CardBenefit } from './cardBenefits';

/**
 * React keeps `key` for itself and doesn't pass it to components, so it can't be a prop here.
 */
interface Props extends Omit<CardBenefit, 'key'> {
  width: number;
  /** Uses the gold design of VIP cards. */
  isVip?: boolean;
}

/** Tile for a benefit of a card. Opens the benefit's page. */
export const BenefitTile = ({
  title,
  sub,
  icon: Icon,
  action,
  isNew = false,
  width,
  isVip = false,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The icon takes its colour as a prop, so it can't get it from the style sheet as the texts do.
  const { accent } = useTheme();
  return (
    <TouchableOpacity onPress={action} style={[style.tile, { width }, isVip && style.vip]}>
      <View style={style.top}>
        <Icon size={22} strokeWidth={1.75} color={isVip ? gold.title : accent} />
        {isNew && (
          <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.tag}>
            {st('card_benefit_new')}
          </Text>
        )}
      </View>
      <Text numberOfLines={2} style={[style.title, isVip && { color: gold.text }]}>
        {title}
      </Text>
      <Text numberOfLines={2} style={[style.sub, isVip && { color: gold.quiet }]}>
        {sub}
      </Text>
    </TouchableOpacity>
  );
};

/**
 * `vip` follows `tile` in the style array, so its background wins. The fixed height of `top` keeps
 * titles aligned with or without a tag, and `minHeight` lets tiles grow with larger text.
 */
const styles = createStyles((t) => ({
  tile: { minHeight: 112, padding: 12, borderRadius: corner.card, gap: 2, backgroundColor: t.bgSub },
  vip: { backgroundColor: gold.box, borderWidth: 1, borderColor: gold.line },
  top: { height: 28, flexDirection: 'row', justifyContent: 'space-between', marginBottom: 4 },
  tag: {
    alignSelf: 'flex-start',
    // Long words extend into the tile's padding.
    marginEnd: -8,
    overflow: 'hidden',
    paddingHorizontal: 5,
    ...font.tag,
    borderRadius: corner.tag,
    color: gold.onButton,
    backgroundColor: gold.button,
  },
  title: { ...font.label, fontWeight: '600', color: t.accent },
  sub: { ...font.label, color: t.secondary },
}));
