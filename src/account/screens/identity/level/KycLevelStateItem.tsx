/*
 * Renders one identity level as a title, its benefits and its requirements. Reaching the level
 * swaps the requirements for a check mark in the header, while the benefits stay. The caller
 * decides what applies to the user; nothing is worked out here.
 */
import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * The three styles are optional overrides. The list of needs below passes only `image` and
 * `title`, so its rows use the defaults.
 */
interface KycImageTextViewProps {
  title: string;
  image: LucideIcon;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  iconStyle?: StyleProp<ViewStyle>;
}

/** A requirement of an identity level. */
export const KycImageTextView = ({
  title,
  image: Image,
  style,
  textStyle,
  iconStyle,
}: KycImageTextViewProps) => {
  // Shares the style sheet at the end with the level item; `row`, `icon` and `need` belong to this
  // view.
  const defaultStyle = useStyle(styles);
  const { accent: iconColor } = useTheme();
  return (
    <View style={[defaultStyle.row, style]}>
      <View style={[defaultStyle.icon, iconStyle]}>
        <Image size={16} color={iconColor} />
      </View>
      <Text style={[defaultStyle.need, textStyle]}>{title}</Text>
    </View>
  );
};

interface Props {
  title: string;
  /** What the level gives access to. Leaves out `undefined`, such as limits that are still loading. */
  benefits: (string | undefined)[];
  /** Requirements of the level. */
  needs: { image: LucideIcon; title: string }[];
  /**
   * Should be true for higher levels too: a user at level 2 has also reached level 1.
   */
  isReached: boolean;
}

/** Requirements and benefits of one identity level. */
export const KycLevelStateItem = ({ title, benefits, needs, isReached }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { green } = useTheme();
  // Benefits and needs use their own text as the key, so the texts within one list must differ. An
  // empty list of benefits is fine and leaves just the header and the needs.
  return (
    <View style={style.item}>
      <View style={style.header}>
        <Text style={style.title}>{title}</Text>
        {isReached && (
          <View style={style.state}>
            <CircleCheck size={16} color={green} />
            <Text style={style.reached}>{st('kyc_level_reached')}</Text>
          </View>
        )}
      </View>
      {benefits.map(
        (benefit) =>
          benefit !== undefined && (
            <Text key={benefit} style={style.benefit}>
              {benefit}
            </Text>
          ),
      )}
      {!isReached && needs.map((need) => <KycImageTextView key={need.title} {...need} />)}
    </View>
  );
};

const styles = createStyles((t) => ({
  item: { gap: 8 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  state: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  reached: { ...font.label, color: t.green },
  benefit: { ...font.label, color: t.secondary },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  icon: { width: 16, height: 16 },
  need: { flexShrink: 1, ...font.label, color: t.accent },
}));
