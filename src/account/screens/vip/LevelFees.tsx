import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Membership } from '@/account/state/accountInfo';
import { useVipDiscountInfo } from '@/account/vip/benefits';
import { useVipLevelConfig } from '@/account/vip/fees';
import { levelFees, ownFees } from '@/account/vip/marketFees';
import { vipName } from '@/account/vip/vipName';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { VipTableView } from './VipTableView';

/** What the user pays, and what they would pay on each level above their own. */
export const LevelFees = ({ membership }: { membership: Membership }) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { vipLevel } = membership;
  const [chosen, choose] = useState(vipLevel);
  const { vipLevelFeeConfig } = useVipLevelConfig();
  const discounts = useVipDiscountInfo();
  // Market makers have an agreement of their own: nobody gets there by trading.
  const levels = vipLevelFeeConfig.filter(({ level }) => level !== 'mm');
  const above = levels.slice(levels.findIndex(({ level }) => level === vipLevel) + 1);
  const own = ownFees(membership);
  const other = above.find(({ level }) => level === chosen);
  const volume = discounts?.[chosen]?.volume_require;
  const choices = [vipLevel, ...(vipLevel === 'mm' ? [] : above.map(({ level }) => level))].map((key) => ({
    key,
    title: key === 'vip0' ? st('vip_start') : vipName(st, key),
  }));
  return (
    <View style={style.column}>
      <Text role="heading" style={style.title}>
        {other ? st('vip_fees_at', { level: vipName(st, chosen) }) : st('vip_fees')}
      </Text>
      {choices.length > 1 && (
        <ChoicePills choices={choices} chosen={chosen} onChoose={choose} style={style.pills} />
      )}
      <VipTableView fees={other ? levelFees(other) : own} own={own} />
      <Text style={style.text}>
        {other && volume !== undefined
          ? st('vip_next', {
              level: vipName(st, chosen),
              volume: valueText(volume, { short: true, pad: false }),
            })
          : st('vip_note')}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  pills: { marginHorizontal: -16, marginTop: -12 },
  // Also two lines leave what stands below in its place.
  text: { minHeight: 32, ...font.label, color: t.secondary },
}));
