import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useVipDiscountInfo } from '@/account/vip/benefits';
import { getUserVipDesc, getUserVipTitle, vipName } from '@/account/vip/vipName';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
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

/** The user's level and its benefits. */
export const EmblemInfo = ({ level, onApply, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { referralCode } = useAccountInfo();
  const benefits = useVipDiscountInfo()?.[level];
  // VIP 0 has no discount. For the others, don't show a missing one as 0%.
  const hasDiscountLevel = /^vip[1-9]/.test(level);
  const isLoadingBenefits = hasDiscountLevel && !benefits;
  const levelTitle = isLoadingBenefits ? '' : getUserVipTitle(st, level, benefits);
  // From VIP 1, the description only consists of the discount on fees. Hidden if that is 0%.
  const hasDescription = !hasDiscountLevel || Number(benefits?.spotDiscount) !== 0;
  return (
    <View style={style.column}>
      <VipBadge level={level} />
      <Text role="heading" style={style.title}>
        {levelTitle || vipName(st, level)}
      </Text>
      {hasDescription && (
        <Text style={style.text}>{isLoadingBenefits ? '--' : getUserVipDesc(st, level, benefits)}</Text>
      )}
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
