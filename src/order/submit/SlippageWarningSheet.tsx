/*
 * Renders the warning about the slippage of a market order: the expected loss in percent, the best
 * and the last price, and rows for alternatives to the order. Its only state is the checkbox that
 * turns off later warnings. The sheet neither saves that choice nor closes itself. It hands both
 * to the caller through `onCancel` and `onContinue`, so the preference and the answer are handled
 * in one place, `confirmSlippage`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { ForwardArrow } from '@/component/icon/arrows';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { TagView } from '@/component/text/TagView';
import { type SlippageResult } from '@/market/depth/slippage';
import { localNumber } from '@/network/number/localNumber';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';

/** Alternatives to a market order that move the price less. */
export type Alternative = 'limit' | 'oneClick' | 'grid';

/**
 * The text id is built from the alternative's name: 'grid' shows `slippage_way_grid`. A new member
 * of `Alternative` therefore needs a text with a matching id.
 */
const AlternativeRow = ({ alternative, onPress }: { alternative: Alternative; onPress: () => void }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.alternative}>
      <View style={style.line}>
        <Text style={style.name}>{st(`slippage_way_${alternative}`)}</Text>
        <TagView isStrong>{st('word_recommended')}</TagView>
      </View>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

interface SheetProps {
  /**
   * Without a title, the sheet shows `slippage_title`.
   */
  title?: string;
  /**
   * Shown as it is. For coin-margined pairs, `toDisplayed` has already inverted the prices and
   * swapped the side, so doing it here would undo that.
   */
  estimate: SlippageResult;
  /**
   * If empty, the heading above the rows is left out, too. Duplicates aren't allowed, as each name
   * is the React key of its row.
   */
  alternatives: readonly Alternative[];
  /**
   * Gets no checkbox state, so a ticked box has no effect if the user cancels.
   */
  onCancel: () => void;
  /** `alternative` is undefined if the user continues with the market order. */
  onContinue: (isWarningDisabled: boolean, alternative?: Alternative) => void;
}

export const SlippageWarningSheet = ({ title, estimate, alternatives, onCancel, onContinue }: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  // Passed on both by the button that continues and by the rows of alternatives.
  const [isWarningDisabled, setWarningDisabled] = useState(false);
  // The ratio is a fraction, while `toPercent` gets a number of percent: 0.2 is passed as 20 and
  // shown as "20.00%".
  const percent = NumberCommonUtils.toPercent(estimate.slippageRatio * 100);
  return (
    <SheetFrame
      title={title ?? st('slippage_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('slippage_go_on'), onPress: () => onContinue(isWarningDisabled) },
      ]}
    >
      <Text style={style.warning}>
        {st(estimate.side === 'buy' ? 'slippage_text_buy' : 'slippage_text_sell', { percent })}
      </Text>
      <ParamsList
        data={[
          { title: st('slippage_best_price'), value: localNumber(estimate.bestPrice, locale) },
          { title: st('slippage_last_price'), value: localNumber(estimate.estimatedLastPrice, locale) },
        ]}
      />
      {alternatives.length > 0 && <Text style={style.heading}>{st('slippage_ways')}</Text>}
      {alternatives.map((alternative) => (
        <AlternativeRow
          key={alternative}
          alternative={alternative}
          onPress={() => onContinue(isWarningDisabled, alternative)}
        />
      ))}
      <CheckBox
        checked={isWarningDisabled}
        onPress={setWarningDisabled}
        label={st('dont_show_dialog')}
        style={style.disableWarning}
      />
    </SheetFrame>
  );
};

/**
 * Defined below the components that use it, which works because they read it only when they
 * render, after the module has been evaluated.
 */
const styles = createStyles((t) => ({
  warning: { marginBottom: 8, ...font.large, fontWeight: '600', color: t.accent },
  heading: { marginTop: 16, marginBottom: 8, ...font.body, color: t.secondary },
  alternative: {
    minHeight: 48,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  line: { flex: 1, flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', columnGap: 8 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  disableWarning: { marginTop: 12 },
}));
