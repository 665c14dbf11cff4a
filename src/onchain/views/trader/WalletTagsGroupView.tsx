import Users from 'lucide-react-native/icons/users';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import type { PlainMessageId } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';
import type { DegenTag, WalletPerson } from '../../records/traders';
import { useBrand } from '../brand';

const titles: Record<DegenTag, PlainMessageId> = { kol: 'kol', vc: 'vc', smart_degen: 'smart_degen' };

/** Whoever ranks below isn't told apart. */
const lastOfTop = 100;

interface Props {
  /** What is left out isn't told: where there is little room, `{ tag }` is enough. */
  person: Partial<Pick<WalletPerson, 'tag' | 'ranking' | 'realized_pnl' | 'followers_count'>>;
  style?: StyleProp<ViewStyle>;
}

/** What is known of who stands behind a wallet: what they are, what they have made of their money, and how many follow them. */
export const WalletTagsGroupView = ({ person, style }: Props) => {
  const { $st, $num, locale } = useTranslators();
  const own = useStyle(styles);
  const { green, secondary } = useTheme();
  const { amber, amberGround } = useBrand();
  const { tag, ranking = 0, realized_pnl, followers_count = 0 } = person;
  const title = tag && $st(titles[tag]);
  const name = locale === 'en' ? title?.split(' ')[0] : title;
  const isTop = ranking > 0 && ranking <= lastOfTop;
  // What would read 0 is no gain.
  const multiple = Number(Number(realized_pnl).toFixed(2));
  const hasMultiple = multiple > 0;
  const hasFollowers = followers_count > 0;
  if (!name && !hasMultiple && !hasFollowers) return null;
  return (
    <View style={[own.tags, style]}>
      {name !== undefined && (
        <TagView style={{ color: amber, backgroundColor: amberGround }}>
          {isTop ? $st('onchain_tag_top', { tag: name }) : name}
        </TagView>
      )}
      {hasMultiple && (
        <TagView style={{ color: green, backgroundColor: 'rgba(0, 176, 112, 0.15)' }}>
          {$st('onchain_tag_pnl', { multiple: $num(multiple) })}
        </TagView>
      )}
      {hasFollowers && (
        <View style={own.followers}>
          <Users size={11} color={secondary} />
          <Text maxFontSizeMultiplier={1.2} style={own.count}>
            {$num(followers_count, { short: true })}
          </Text>
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  followers: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: 4,
    borderRadius: 4,
    backgroundColor: t.divider,
  },
  count: {
    ...font.tag,
    fontWeight: '600',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
