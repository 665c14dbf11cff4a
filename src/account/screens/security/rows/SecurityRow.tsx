/*
 * Lays out one pressable settings row: icon and title on the left, the current state on the right.
 * It holds no state and decides nothing about the setting; the caller passes finished texts and
 * flags, and the whole row shares one `onPress`.
 */
import { ForwardArrow } from '@/component/icon/arrows';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  icon?: LucideIcon;
  title: string;
  /** How it stands now. */
  value?: string;
  /** It protects the user already. */
  isOn?: boolean;
  /**
   * Adds a tag beside the title. It is independent of `isOn`, so a caller that sets both gets the
   * tag and the check mark.
   */
  isRecommended?: boolean;
  /** Stands at the row's end in place of the arrow. */
  end?: ReactNode;
  onPress: () => void;
}

/** A row of the account's settings: what it is, how it stands, and the way there. */
export const SecurityRow = ({ icon: Icon, title, value, isOn, isRecommended, end, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // Only an undefined `value` leaves its text out. `end` replaces the arrow unless it is null or
  // undefined, so passing `false` gives a row with neither.
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {Icon && <Icon size={20} color={theme.c_292C33_FFFFFF} style={style.icon} />}
      <View style={style.name}>
        <Text style={style.title}>{title}</Text>
        {isRecommended && <Text style={style.tag}>{st('account_security_recommended')}</Text>}
      </View>
      <View style={style.state}>
        {value !== undefined && (
          <Text numberOfLines={1} style={style.value}>
            {value}
          </Text>
        )}
        {isOn && <CircleCheck size={20} color={theme.green} />}
        {end ?? <ForwardArrow size={20} color={theme.secondarySub} />}
      </View>
    </TouchableOpacity>
  );
};

/**
 * The tag's background appends the alpha digits 1F, about 12 %, to the green, which needs that
 * theme colour to be a six-digit hex value. The state takes at most 55 % of the width, so a long
 * value is cut to one line and the title keeps its room.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  icon: { flexShrink: 0 },
  name: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
    paddingVertical: 8,
  },
  title: { flexShrink: 1, fontSize: 16, lineHeight: 22, color: t.c_292C33_FFFFFF },
  tag: {
    paddingHorizontal: 4,
    borderRadius: 4,
    fontSize: 11,
    lineHeight: 16,
    color: t.green,
    backgroundColor: `${t.green}1F`,
  },
  state: { maxWidth: '55%', flexDirection: 'row', alignItems: 'center', gap: 4 },
  value: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums'], color: t.secondary },
}));
