/*
 * Draws the overlapping avatars of a token's recent buyers, which lead to their trades. The two
 * exported views differ in where the buyers come from: one takes them from the ranking's own
 * record, the other requests those among followed traders once the row is visible. Both hand them
 * to `BuyerAvatars`, which draws nothing without buyers, opens a single buyer directly and lets
 * the user choose among several.
 */
import UserRound from 'lucide-react-native/icons/user-round';
import UserRoundCheck from 'lucide-react-native/icons/user-round-check';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useIsRowVisible } from '@/component/list/rowVisibility';
import { showActions } from '@/component/sheet/showActions';
import { useQuery } from '@/network/query/useQuery';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { WalletAccountService } from '@/onchain/requests';
import { useFollows } from '@/onchain/trader/follows';
import { useTraderName } from '@/onchain/trader/traderName';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';

/**
 * Limits the avatars, but neither the choice in the sheet nor the check for followed traders.
 * Eight buyers give up to five avatars and eight entries.
 */
const maxAvatars = 5;

interface Props {
  token: Pick<RankedToken, 'token_address' | 'symbol'>;
  buyers: RankedToken['recent_buyers'];
}

/** Recent buyers of a token, with links to their trades. An icon shows whether the user follows one of them. */
const BuyerAvatars = ({ token: { token_address: t, symbol }, buyers }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const nameOf = useTraderName();
  // `useFollows` runs once here, not once per buyer. Its function is passed on by itself, so it
  // must work without its object and tolerate the index as a second argument.
  const isFollowed = buyers.some(useFollows().isWalletFollowed);
  const [first, second] = buyers;
  // Has to stay below the hooks: buyers can arrive after the first render, and React needs the
  // same hooks in each render.
  if (!first) return null;
  // `t` is the page's parameter for the token's address.
  const open = (maker: string) => navigate('WalletDegenDetailPage', { maker, t });
  const title = st('onchain_buyers', { symbol });
  // A sheet with one entry would be a needless step, so a single buyer opens at once.
  const choose = () => {
    if (!second) return open(first.wallet_address);
    return showActions(
      title,
      buyers.map((buyer) => ({
        key: buyer.wallet_address,
        title: nameOf(buyer.wallet_address, buyer),
        icon: UserRound,
        run: () => open(buyer.wallet_address),
      })),
    );
  };
  // The avatars are small, so `hitSlop` extends the touch area by 10 on each side. The label
  // mentions following because the icon alone has no text.
  return (
    <TouchableOpacity
      aria-label={isFollowed ? `${title}, ${st('onchain_following')}` : title}
      hitSlop={10}
      onPress={choose}
      style={style.buyers}
    >
      {isFollowed && <UserRoundCheck size={14} color={secondary} />}
      <View style={style.avatars}>
        {buyers.slice(0, maxAvatars).map((buyer) => (
          <View key={buyer.wallet_address} style={style.face}>
            <TraderAvatar trader={{ avatar: buyer.avatar }} size={20} />
          </View>
        ))}
      </View>
    </TouchableOpacity>
  );
};

/** Recent buyers among all successful traders, as reported with the ranking. */
export const HotTrendBuyInfoView = ({ token }: { token: RankedToken }) => (
  <BuyerAvatars token={token} buyers={token.recent_buyers} />
);

/** Recent buyers among the traders that the user follows, loaded once the row is visible. */
export const DegenBuyInfoView = ({ token }: { token: RankedToken }) => {
  const enabled = useIsRowVisible(token.token_address);
  // While the request is disabled, loading or has failed without earlier data, the empty default
  // leaves the place blank.
  const { data: buyers = [] } = useQuery({
    ...WalletAccountService.getDegenFollowingRecentBuy(token.token_address),
    enabled,
  });
  return <BuyerAvatars token={token} buyers={buyers} />;
};

/**
 * An avatar of 20 with a border of 2 on each side makes 24, the height of `avatars`, so a wrapped
 * second line is cut off. Each face overlaps the one before it by 6, and the padding of 6 makes up
 * for the margin of the first: five faces take 24 + 4 × 18 = 96.
 */
const styles = createStyles((t) => ({
  buyers: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  // Buyers who don't fit on the line are hidden.
  avatars: {
    flexShrink: 1,
    height: 24,
    flexDirection: 'row',
    flexWrap: 'wrap',
    overflow: 'hidden',
    paddingStart: 6,
  },
  face: { marginStart: -6, borderRadius: corner.card, borderWidth: 2, borderColor: t.bg },
}));
