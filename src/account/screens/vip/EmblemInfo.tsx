/*
 * Displays the head of the VIP page: the badge, title and description of a level, the fees passed
 * as `children`, and links to related pages. `levelTexts` chooses the texts from the level and its
 * benefits, which can arrive after the first rendering. The offer and the invitation only appear
 * if `onApply` or a referral code exists.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useVipDiscountInfo } from '@/account/vip/benefits';
import { getUserVipDesc, getUserVipTitle, vipName } from '@/account/vip/vipName';
import { navigate } from '@/base/route/navigation';
import { type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ShareIcon } from '@/component/icon/ShareIcon';
import { shareInvitation } from '@/rewards/referrals/shareInvitation';
import { VipBadge } from './VipBadge';

interface Props {
  /** Such as "vip3", or "mm" for market makers. */
  level: string;
  /** Opens the exchange's offer for this user. Undefined for most users. */
  onApply?: () => void;
  /** The level's fees. */
  children: ReactNode;
}

/** Title and description of the user's level. `benefits`: undefined while loading. */
const levelTexts = (
  st: Translate,
  level: string,
  benefits?: Parameters<typeof getUserVipTitle>[2],
): { title: string; description?: string } => {
  // Serves as the title while the benefits are loading, and whenever `getUserVipTitle` returns
  // nothing.
  const shortName = vipName(st, level);
  // From VIP 1, the texts depend on the benefits. All other levels have fixed texts.
  const isDiscountLevel = /^vip[1-9]/.test(level);
  // For example, "vip3" shows its short name and "--" until its benefits are there. "vip0" and
  // "mm" don't match the pattern and never wait.
  if (isDiscountLevel && !benefits) return { title: shortName, description: '--' };
  // `||` rather than `??`, so that an empty title is replaced, too.
  const title = getUserVipTitle(st, level, benefits) || shortName;
  // The description says how large the discount on fees is, so it is omitted for 0%.
  if (isDiscountLevel && Number(benefits?.spotDiscount) === 0) return { title };
  // A missing `spotDiscount` becomes `NaN`, which doesn't equal 0, so the description is kept in
  // that case. Only the levels with fixed texts get here without benefits.
  return { title, description: getUserVipDesc(st, level, benefits) };
};

/** The user's level and its benefits. */
export const EmblemInfo = ({ level, onApply, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { referralCode } = useAccountInfo();
  // Undefined until the benefits have loaded, and also if they have no entry for this level.
  const benefits = useVipDiscountInfo()?.[level];
  const { title, description } = levelTexts(st, level, benefits);
  return (
    <View style={style.column}>
      <VipBadge level={level} />
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {description !== undefined && <Text style={style.text}>{description}</Text>}
      <View style={style.figures}>{children}</View>
      {onApply && <ForwardLink text={st('vip_offer')} onPress={onApply} />}
      {referralCode && (
        <TouchableOpacity role="button" onPress={() => shareInvitation(referralCode)} style={style.link}>
          <ShareIcon size={16} color={secondary} />
          <Text style={style.text}>{st('vip_share')}</Text>
        </TouchableOpacity>
      )}
      <View style={style.buttons}>
        <VButton text={st('vip_deposit')} onPress={() => navigate('Deposit')} style={style.button} />
        <VButton
          type={VButtonType.primary}
          text={st('vip_trade')}
          onPress={() => navigate('main', { screen: 'TRADE_MANUAL' })}
          style={style.button}
        />
      </View>
    </View>
  );
};

/**
 * The column centers its children, so `figures` and `buttons` have to stretch themselves to the
 * full width. In `buttons`, `flex: 1` makes both equally wide, whatever the length of their texts.
 * The `minHeight` of `link` keeps it easy to touch, although its icon is only 16 high.
 */
const styles = createStyles((t) => ({
  column: { alignItems: 'center', paddingTop: 16 },
  title: {
    marginTop: 12,
    marginBottom: 4,
    ...font.large,
    fontWeight: '700',
    textAlign: 'center',
    color: t.accent,
  },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  figures: { alignSelf: 'stretch', marginTop: 16, marginBottom: 8 },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: 12, marginTop: 12 },
  button: { flex: 1 },
}));
