import Info from 'lucide-react-native/icons/info';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover, PopoverMode } from '@/component/overlay/popover';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DataReportTool } from '@/network/report/DataReportTool';

interface Props {
  symbol: Partial<Pick<ExchangeSymbol, 'base' | 'baseDisplay'>>;
  hideAction?: () => void;
}

/** What a coin's journal shows of those changes by which its cost can be set. */
const BIZ_CHANGE_TYPE = 'init,deposit';
/** The sheet has gone by then. */
const sheetCloseTime = 300;

/** Explains the line at the average price of a holding, and leads to where that price can be changed. */
export const PositionPriceTip = ({ symbol: { base, baseDisplay }, hideAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const [isOpen, setOpen] = useState(false);
  const edit = () => {
    DataReportTool.reportEvent('display_spot_position_note');
    setOpen(false);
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
  return (
    <Popover
      aria-label={st('chart_position_price_about')}
      mode={PopoverMode.RN_MODAL}
      isVisible={isOpen}
      onRequestClose={() => setOpen(false)}
      backgroundStyle={{ backgroundColor: theme.isDark ? 'transparent' : '#0000000F' }}
      popoverStyle={style.popover}
      animationConfig={{ duration: 120 }}
      from={
        <TouchableOpacity
          aria-label={st('chart_position_price_about')}
          onPress={() => setOpen(true)}
          style={style.icon}
        >
          <Info size={16} color={theme.secondary} />
        </TouchableOpacity>
      }
    >
      <View style={style.content}>
        <Text style={style.text}>{st('kline_indicator_setting_show_position_price_tips')}</Text>
        {base && <ForwardLink text={st('kline_indicator_setting_show_position_price_edit')} onPress={edit} />}
      </View>
    </Popover>
  );
};

const styles = createStyles((t) => ({
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  popover: { borderRadius: corner.control, backgroundColor: t.raised },
  content: { width: 260, padding: 16, gap: 4 },
  text: { ...font.body, color: t.secondary },
}));
