/*
 * Renders the top of a wallet's page: avatar, last activity, name, address, linked account and
 * tags, with buttons to follow, rename and copy. What depends only on the address and the names
 * shows at once; the rest appears when `wallet` arrives. For the user's own wallet, the buttons to
 * follow and rename are left out. The exported constants and `isOverOneDay` let other code match
 * the header's color, height and idea of recent activity.
 */
import AtSign from 'lucide-react-native/icons/at-sign';
import Pencil from 'lucide-react-native/icons/pencil';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { AddressUtils } from '@/onchain/address';
import type { WalletUser } from '@/onchain/records/traders';
import { FollowButton } from '@/onchain/views/trader/FollowButton';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { WalletTagsGroupView } from '@/onchain/views/trader/WalletTagsGroupView';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';
import { CopyButton } from './CopyButton';
import { openRenameSheet } from './openRenameSheet';

/** Background color in both themes. */
export const backdrop = '#222222';
/** Scroll offset at which the wallet's name is no longer visible. */
export const nameEnd = 120;

/** `time` in milliseconds; 0 if the wallet was never active. */
export const isOverOneDay = (time: number): boolean => time === 0 || now() - time >= day;

interface Props {
  wallet_address: string;
  /** Displayed name: the user's own, the public one, or the address. */
  title: string;
  /** Public name of the wallet, if any. */
  name?: string;
  avatar?: string;
  /** `undefined` while loading. */
  wallet?: WalletUser;
  /**
   * Hides the buttons to follow and rename, which make sense only for other wallets.
   */
  isOwn: boolean;
}

/**
 * Shows how long ago the wallet was active, with a green dot if that is less than a day. After 23
 * hours the dot is still there; after exactly 24 it is gone.
 */
const LastActive = ({ last_active_timestamp: seconds }: Pick<WalletUser, 'last_active_timestamp'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { green } = useTheme();
  const agoText = useAgeText();
  const time = seconds * 1000;
  // Written as a negation so that it also catches `NaN`, which a missing timestamp would give when
  // multiplied.
  if (!(time > 0)) return null;
  return (
    <View style={style.active}>
      {!isOverOneDay(time) && <View style={[style.dot, { backgroundColor: green }]} />}
      <Text numberOfLines={2} style={style.activeText}>
        {st('onchain_trader_active', { ago: agoText(time) })}
      </Text>
    </View>
  );
};

/** Profile of a wallet's owner, with a button to follow it. */
export const UserHeader = ({ wallet_address, title, name, avatar, wallet, isOwn }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Shown below the name, and also offered to the rename sheet as the public name if the wallet
  // has none. The copy button gets the full address instead.
  const shortAddress = AddressUtils.toDisplayString(wallet_address);
  // `undefined` while the wallet loads as well as when it has no linked account. Both hide the
  // account.
  const username = wallet?.twitter_username;
  return (
    <View>
      {/* Also covers the area above the page when it is pulled down. */}
      <View style={style.backdrop} />
      <View style={style.card}>
        <View style={style.avatarFrame}>
          <TraderAvatar trader={{ avatar, tag: wallet?.tag }} size={68} />
        </View>
        <View style={style.top}>
          {wallet && <LastActive last_active_timestamp={wallet.last_active_timestamp} />}
          {!isOwn && <FollowButton wallet={wallet ?? { wallet_address }} />}
        </View>
        <View style={style.line}>
          <Text role="heading" style={style.name}>
            {title}
          </Text>
          {!isOwn && (
            <TouchableOpacity
              aria-label={st('onchain_rename')}
              hitSlop={14}
              // `name` is the public one, which applies again if the user removes their own.
              onPress={withWalletSignIn(() =>
                openRenameSheet({ wallet_address, name: name ?? shortAddress }),
              )}
            >
              <Pencil size={16} color={secondary} />
            </TouchableOpacity>
          )}
        </View>
        <View style={style.line}>
          <Text style={style.address}>{shortAddress}</Text>
          <CopyButton address={wallet_address} label={st('onchain_trader_copy')} />
          {username !== undefined && (
            <View style={style.account}>
              <AtSign size={12} color={secondary} />
              <Text numberOfLines={1} style={style.address}>
                {username}
              </Text>
            </View>
          )}
        </View>
        {wallet ? (
          <WalletTagsGroupView trader={wallet} style={style.tags} />
        ) : (
          <View style={[style.tags, style.tagsSkeleton]} />
        )}
      </View>
    </View>
  );
};

/**
 * Several sizes depend on each other. The backdrop runs from -600 to 60, and the card starts at 36
 * with corners of 20, so the dark color still shows behind the corners, which end at 56. The
 * avatar of 68 with a padding of 3 on each side makes a frame of 74, and the radius of 37 makes it
 * round. Starting at 13, the avatar itself lines up with the card's padding of 16. The frame ends
 * at 87, while the row beside it starts at 16 + 84 = 100. `tagsSkeleton` reserves height for the
 * tags while they load.
 */
const styles = createStyles((t) => ({
  backdrop: { position: 'absolute', top: -600, start: 0, end: 0, height: 660, backgroundColor: backdrop },
  card: {
    gap: 4,
    marginTop: 36,
    paddingHorizontal: 16,
    paddingBottom: 16,
    borderTopStartRadius: 20,
    borderTopEndRadius: 20,
    backgroundColor: t.bg,
  },
  avatarFrame: {
    position: 'absolute',
    top: -28,
    start: 13,
    padding: 3,
    borderRadius: 37,
    backgroundColor: t.bg,
  },
  // Next to the avatar.
  top: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 12,
    paddingTop: 8,
    paddingStart: 84,
  },
  active: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  activeText: { flexShrink: 1, ...font.label, color: t.secondary },
  dot: { width: 8, height: 8, borderRadius: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.title, fontWeight: '600', color: t.accent },
  address: {
    flexShrink: 1,
    ...font.body,
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  account: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 2, marginStart: 8 },
  tags: { marginTop: 4 },
  tagsSkeleton: { height: 16 },
}));
