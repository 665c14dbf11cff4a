/*
 * Renders a table with a row for each configured fee level. The fee configuration decides which
 * rows exist and gives their percentages, the discount info adds the required volume by level, and
 * the user's own level only selects the highlighted row and whether market makers are listed. The
 * three sources are joined by the level's name.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useVipDiscountInfo } from '../../vip/benefits';
import { useVipLevelConfig } from '../../vip/fees';
import { useVipLevel } from '../../vip/levels';
import { vipName } from '../../vip/vipName';

/** What each level asks for, and what its users pay. */
export const VipLevels = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  // Undefined if the level isn't known. No row is highlighted then, and the row for "mm" is left
  // out.
  const { current } = useVipLevel();
  const { vipLevelFeeConfig } = useVipLevelConfig();
  const discounts = useVipDiscountInfo();
  // The line break puts the words for maker and taker on a second line, as the cells below also
  // stack two lines: the maker fee above the taker fee.
  const sides = `\n${st('vip_maker_taker')}`;
  // The order has to match the cells of the rows below. The texts are also React keys, so they
  // must differ.
  const columns = [st('vip_title'), st('vip_volume'), st('vip_spot') + sides, st('vip_futures') + sides];
  // Market makers have an agreement of their own.
  const levels = vipLevelFeeConfig.filter(({ level }) => level !== 'mm' || current === 'mm');
  // Without levels the heading is left out too, instead of standing above an empty table.
  if (!levels.length) return null;
  return (
    <View>
      <Text role="heading" style={style.title}>
        {st('vip_levels')}
      </Text>
      <View role="table" aria-label={st('vip_levels')}>
        <View role="row" style={style.row}>
          {columns.map((name, index) => (
            <Text key={name} role="columnheader" style={[style.caption, index > 0 && style.figure]}>
              {name}
            </Text>
          ))}
        </View>
        {levels.map((fees) => {
          // Stays undefined while the discounts are missing or have no entry for this level; the
          // row is shown all the same.
          const volume = discounts?.[fees.level]?.volume_require;
          // Later styles win, so `current` replaces the colour of `cell` in the user's own row.
          const ink = [style.cell, fees.level === current && style.current];
          return (
            <View key={fees.level} role="row" style={[style.row, fees.level === current && style.mine]}>
              <Text role="cell" style={ink}>
                {fees.level === 'vip0' ? st('vip_start') : vipName(st, fees.level)}
              </Text>
              <Text role="cell" style={[ink, style.figure]}>
                {valueText(volume, { short: true, pad: false })}
              </Text>
              <Text role="cell" style={[ink, style.figure]}>
                {`${fees.spotMakerPercent}\n${fees.spotTakerPercent}`}
              </Text>
              <Text role="cell" style={[ink, style.figure]}>
                {`${fees.futureMakerPercent}\n${fees.futureTakerPercent}`}
              </Text>
            </View>
          );
        })}
      </View>
    </View>
  );
};

/**
 * `caption` and `cell` share `flex: 1`, and all rows share the same gap and padding. This alone
 * keeps the columns aligned, so change them together.
 */
const styles = createStyles((t) => ({
  title: { marginBottom: 8, fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 8,
    borderRadius: 8,
  },
  mine: { backgroundColor: t.bgSub },
  caption: { flex: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  cell: { flex: 1, fontSize: 12, lineHeight: 18, color: t.accentSub, fontVariant: ['tabular-nums'] },
  current: { fontWeight: '600', color: t.accent },
  figure: { textAlign: 'right' },
}));
