/*
 * Shows up to three small labels in a wrapping row: category, profit and follower count. The texts
 * of the first two come from `useTagTexts`, while the count is formatted here. Each label depends
 * only on its own value, and without any of them nothing is rendered.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { XIcon } from '@/component/icon/siteMarks';
import { TagView } from '@/component/text/TagView';
import { type TaggedTrader, useTagTexts } from '@/onchain/trader/useTagTexts';
import { useWalletColors } from '@/onchain/views/brand';

interface Props {
  /** Missing fields are left out. Where space is limited, pass only `{ tag }`, the trader's category. */
  trader: TaggedTrader;
  style?: StyleProp<ViewStyle>;
}

/** Tags for a trader's category and profit, and the number of followers on X. */
export const WalletTagsGroupView = ({ trader, style }: Props) => {
  const num = useNum();
  const ownStyle = useStyle(styles);
  const { green, secondary } = useTheme();
  const { amber, amberGround, gainGround } = useWalletColors();
  // A missing count becomes 0, so an unknown count and no followers look the same: the label is
  // hidden.
  const { followers_count = 0 } = trader;
  const { category, profit } = useTagTexts()(trader);
  // A boolean is needed for the `&&` below: with the number itself, a count of 0 would be rendered
  // as text outside a `Text`, which React Native rejects.
  const hasFollowers = followers_count > 0;
  // Returns null rather than an empty `View`, which would still take up a `gap` in a parent such
  // as the column of `WalletFollowCard`.
  if (!category && !profit && !hasFollowers) return null;
  return (
    <View style={[ownStyle.tags, style]}>
      {category !== undefined && (
        <TagView style={{ color: amber, backgroundColor: amberGround }}>{category}</TagView>
      )}
      {profit !== undefined && (
        <TagView style={{ color: green, backgroundColor: gainGround }}>{profit}</TagView>
      )}
      {hasFollowers && (
        <View style={ownStyle.followers}>
          <XIcon size={11} color={secondary} />
          <Text maxFontSizeMultiplier={1.2} style={ownStyle.count}>
            {num(followers_count, { short: true })}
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
    borderRadius: corner.tag,
    backgroundColor: t.divider,
  },
  count: {
    ...font.tag,
    fontWeight: '600',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
