/*
 * Shows a table of trading fees for the user's own level or for a higher one that is selected by
 * pills. The selection is the only state. From it follow the fees in the table, the title, and the
 * level whose required trading volume is named below.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Membership } from '@/account/state/accountInfo';
import { useVipDiscountInfo } from '@/account/vip/benefits';
import { useVipLevelConfig } from '@/account/vip/fees';
import { levelFeesOf, userFeesOf } from '@/account/vip/marketFees';
import { vipName } from '@/account/vip/vipName';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { VipTableView } from './VipTableView';

/** The user's fees, and the fees of all higher levels. */
export const LevelFees = ({ membership }: { membership: Membership }) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { vipLevel } = membership;
  const [displayedLevel, selectLevel] = useState(vipLevel);
  const { vipLevelFeeConfig } = useVipLevelConfig();
  const discounts = useVipDiscountInfo();
  // Market makers ("mm") have individual agreements: trading doesn't lead to their level, and there is none above it.
  const levels = vipLevelFeeConfig.filter(({ level }) => level !== 'mm');
  // This relies on the configuration listing the levels in ascending order. With vip0 to vip3 and
  // the user at vip1, the index is 1, and `slice(2)` leaves vip2 and vip3. The highest level
  // leaves nothing. A level that isn't listed has the index -1, so all levels count as higher.
  const higherLevels =
    vipLevel === 'mm' ? [] : levels.slice(levels.findIndex(({ level }) => level === vipLevel) + 1);
  const currentFees = userFeesOf(membership);
  // Undefined while the user's own level is selected.
  const selectedFees = higherLevels.find(({ level }) => level === displayedLevel);
  // Without a selection, the next level is the target. It is undefined if there is no higher one,
  // and the text below then stays empty.
  const targetLevel = (selectedFees ?? higherLevels[0])?.level;
  // The trading volume that this level requires.
  const volume = targetLevel && discounts?.[targetLevel]?.volume_require;
  // The user's own level comes first. If it is the only choice, the pills are omitted.
  const choices = [vipLevel, ...higherLevels.map(({ level }) => level)].map((key) => ({
    key,
    title: key === 'vip0' ? st('vip_start') : vipName(st, key),
  }));
  const title = selectedFees ? st('vip_fees_at', { level: vipName(st, displayedLevel) }) : st('vip_fees');
  return (
    <View style={style.column}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {choices.length > 1 && (
        <ChoicePills choices={choices} chosen={displayedLevel} onChoose={selectLevel} style={style.pills} />
      )}
      <VipTableView
        label={title}
        fees={selectedFees ? levelFeesOf(selectedFees) : currentFees}
        own={currentFees}
      />
      <Text style={style.text}>
        {volume !== undefined &&
          st('vip_next', {
            level: vipName(st, targetLevel),
            volume: valueText(volume, { short: true, pad: false }),
          })}
      </Text>
    </View>
  );
};

/**
 * The pills extend 16 beyond the column on both sides. Their top margin of -12 exceeds the gap of
 * 8, which moves them 4 into the title's box.
 */
const styles = createStyles((t) => ({
  column: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  pills: { marginHorizontal: -16, marginTop: -12 },
  // Reserves two lines, so that the content below doesn't move.
  text: { minHeight: 32, ...font.label, color: t.secondary },
}));
