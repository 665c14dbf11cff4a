/*
 * Draws the heading above a list of coins and a button that opens a small settings sheet. The
 * sheet has one switch, for hiding small balances. Its state is shared through hooks and not
 * through props: the balance list reads the same setting and filters its rows by it, so this
 * header has nothing to report back.
 */
import Settings2 from 'lucide-react-native/icons/settings-2';
import { Text, View } from 'react-native';
import { toggleSmallBalances, useHiddenSmallBalances } from '@/base/currency/hiddenAmounts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/**
 * The sheet reads the setting itself. Its content is created once, when the button is pressed, so
 * a value passed in then wouldn't follow the switch.
 */
const BalanceSettings = () => {
  const st = useStr();
  return (
    <SheetFrame title={st('more_setting')} onClose={() => appSheet.dismiss()}>
      <NamedSwitch
        title={st('wallet_hide_small')}
        value={useHiddenSmallBalances()}
        onChange={toggleSmallBalances}
      />
    </SheetFrame>
  );
};

/** Title of a coin list, with a button for its settings. */
export const CoinListHeader = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.row}>
      <Text role="heading" style={style.title}>
        {st('chart_marker_balance')}
      </Text>
      <TouchableOpacity
        onPress={() => appSheet.push({ content: <BalanceSettings /> })}
        style={style.settings}
      >
        <Text style={style.text}>{st('more_setting')}</Text>
        <Settings2 size={14} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * The row has padding only at its start, because the button brings its own on both sides. That way
 * the area that reacts to touches reaches the edge of the screen.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingStart: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  settings: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 16 },
  text: { ...font.label, color: t.secondary },
}));
