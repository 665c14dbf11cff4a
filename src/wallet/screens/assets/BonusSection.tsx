import Gift from 'lucide-react-native/icons/gift';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SettingItem } from '@/component/row/SettingItem';
import { bonusFamilies } from '@/rewards/bonuses/families';
import { BonusType } from '@/rewards/bonuses/terms';
import { useBonusSection } from '@/rewards/bonuses/useBonusSection';
import { CollectedCoupon, useCollectedCoupon } from '@/rewards/views/CollectedCoupon';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

const families = {
  [BonusType.BOT]: bonusFamilies.future_grid,
  // Despite its name, this type is for one-click positions, not for manual ones.
  [BonusType.MANUAL]: bonusFamilies.futures_lite,
};

/** Bonuses for opening positions. They aren't part of the user's balance. */
export const BonusSection = () => {
  const st = useStr();
  const num = useNum();
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const { bonusData, bonusEmpty } = useBonusSection(isActive);
  const coupon = useCollectedCoupon(isActive);
  if (bonusEmpty && !coupon) return null;
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {bonusData.title}
      </Text>
      {bonusData.data
        // `info` lists the bonuses that can be used now.
        .filter(({ info }) => info.length)
        .map(({ type, amount }) => (
          <SettingItem
            key={type}
            icon={Gift}
            title={st(families[type].name)}
            value={hide(num(amount, { precision: 2, coin: 'USDT' }))}
            onPress={families[type].openDetails}
            noDivider
          />
        ))}
      {coupon && <CollectedCoupon coupon={coupon} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Leaves room for the "back to top" button next to the last row.
  section: { paddingTop: 16, paddingBottom: 56 },
  title: { paddingHorizontal: 16, ...font.large, fontWeight: '600', color: t.accent },
}));
