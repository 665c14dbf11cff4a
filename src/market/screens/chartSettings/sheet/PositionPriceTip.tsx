/*
 * Explains a price line in a popover next to an icon. A press measures the icon, and the measured
 * frame is kept in `place`, which both opens the popover and tells it where to stand; undefined
 * means closed. The link inside first takes down what lies over the page, the popover and then the
 * sheet, and opens the journal of the coin after a delay.
 */
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover } from '@/component/overlay/Popover';
import type { WindowFrame } from '@/component/overlay/positionNextTo';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { measureInApp } from '@/platform/page/measureInApp';

interface Props {
  /**
   * Both fields can be missing. Without `base` the explanation is still shown, but not the link,
   * as there is no coin whose journal could be opened.
   */
  symbol: Partial<Pick<ExchangeSymbol, 'base' | 'baseDisplay'>>;
  /** Closes the sheet that contains the button. */
  hideAction?: () => void;
}

/** Types of journal entries that are shown on the page where the cost of a coin can be edited. */
const BIZ_CHANGE_TYPE = 'init,deposit';
/** Milliseconds until the sheet is closed. */
const sheetCloseTime = 300;

/** Button that explains the average price line of a coin, and links to the page where that price can be edited. */
export const PositionPriceTip = ({ symbol: { base, baseDisplay }, hideAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const icon = useRef<View>(null);
  const [place, setPlace] = useState<WindowFrame>();
  // The page is opened only after the sheet has had time to close, so that the two transitions
  // don't overlap. The timer isn't bound to the component, so the page also opens if closing the
  // sheet unmounts this button. Without `hideAction` the delay is the same.
  const edit = () => {
    DataReportTool.reportEvent('display_spot_position_note');
    setPlace(undefined);
    hideAction?.();
    setTimeout(
      () =>
        navigateTo('SpotCoinJournalPage', {
          coin: base,
          displayCoin: baseDisplay,
          initType: BIZ_CHANGE_TYPE,
        }),
      sheetCloseTime,
    );
  };
  // Names both the button, which has no text of its own, and the popover for screen readers.
  const explanation = st('chart_position_price_about');
  return (
    <>
      <TouchableOpacity
        ref={icon}
        aria-label={explanation}
        aria-expanded={place !== undefined}
        onPress={() => measureInApp(icon.current, (...measured) => setPlace(measured))}
        style={style.icon}
      >
        <CircleQuestionMark size={16} color={theme.secondary} />
      </TouchableOpacity>
      {place && (
        <Popover label={explanation} place={place} onClose={() => setPlace(undefined)}>
          <View style={style.content}>
            <Text style={style.text}>{st('kline_indicator_setting_show_position_price_tips')}</Text>
            {base && (
              <ForwardLink text={st('kline_indicator_setting_show_position_price_edit')} onPress={edit} />
            )}
          </View>
        </Popover>
      )}
    </>
  );
};

/**
 * The icon is drawn at 16, but can be pressed within 44 by 44. The fixed width of the content
 * makes the text wrap.
 */
const styles = createStyles((t) => ({
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  content: { width: 260, padding: 16, gap: 4 },
  text: { ...font.body, color: t.secondary },
}));
