/*
 * Shows two links side by side, built from one table of texts, icons and pages. They use no wallet
 * data, so they can be pressed while the wallet is still loading.
 */
import BadgePercent from 'lucide-react-native/icons/badge-percent';
import UsersRound from 'lucide-react-native/icons/users-round';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletColors } from '@/onchain/views/brand';

/** Links to rebates and followed traders. */
export const WalletTiles = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber } = useWalletColors();
  // The calls to `navigate` are wrapped in functions, so that they run on a press and not during
  // rendering.
  const tiles = [
    ['onchain_rebate', BadgePercent, () => navigate('TrelmRebatePage')],
    ['onchain_people', UsersRound, () => navigate('WalletUserFollowListPage')],
  ] as const;
  return (
    <View style={style.row}>
      {tiles.map(([title, Icon, open]) => (
        <TouchableOpacity key={title} onPress={open} style={style.tile}>
          <Icon size={20} color={amber} />
          <Text numberOfLines={1} style={style.title}>
            {st(title)}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/**
 * `flex: 1` divides the width evenly: a screen 390 wide leaves 350 after padding and gap, so 175
 * for each tile. Texts don't shrink by default in React Native; `flexShrink` lets a long title be
 * cut off inside its tile.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  tile: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  title: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
}));
