import { useStr } from '@/base/texts/translate';
import {
  getSlippageDisplayValueBySettings,
  isWithinSlippageRange,
  type RecommendedSlippage,
  type SlippageSettings,
} from '@/bot/rebalance/slippage';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { SlippageType } from '@/market/ticker/trade/botTerms';
import { openSlippageSheet } from '@/trade_api/views/SlippageSheet';
import { Options } from '../../pieces/Options';
import { ChoiceRow } from '../pieces/ChoiceRow';

interface Props {
  settings: SlippageSettings;
  onChange: (settings: SlippageSettings) => void;
  recommendValue?: readonly RecommendedSlippage[];
  symbols: readonly { base: string; quote: string }[];
}

/** How far from the price the bot may trade: as advised for each coin, or one limit of the user's own for all. */
export const SlippageRow = ({ settings, onChange, recommendValue, symbols }: Props) => {
  const st = useStr();
  const advised: SlippageSettings = { min: 0, max: 0, type: SlippageType.AI, enable: true };
  const { display } = getSlippageDisplayValueBySettings({ settings, recommendValue, symbols });
  const setOwn = () =>
    openSlippageSheet({
      slippage: settings.enable ? String(settings.manualValue ?? '0.005') : '0',
      onSave: (slippage) => {
        if (Number(slippage) && !isWithinSlippageRange(slippage)) {
          toast(st('rebalance_slippage_high'));
          return false;
        }
        const manualValue = Number(slippage);
        onChange({ ...advised, type: SlippageType.MANUAL, manualValue, enable: manualValue > 0 });
        return true;
      },
    });
  const choose = () =>
    ask<'advised' | 'own'>(inSheet([290]), ({ answer }) => (
      <SheetFrame title={st('trading_bot_advanced_slippage_control')}>
        <Options
          options={[
            {
              key: 'advised',
              title: st('rebalance_slippage_advised'),
              text: getSlippageDisplayValueBySettings({ settings: advised, recommendValue, symbols }).display,
            },
            { key: 'own', title: st('rebalance_slippage_own'), text: st('rebalance_slippage_own_text') },
          ]}
          chosen={settings.enable && settings.type === SlippageType.AI ? 'advised' : 'own'}
          onChoose={(key) => answer(key)()}
        />
      </SheetFrame>
    )).subscribe((choice) => {
      if (choice === 'own') setOwn();
      else onChange(advised);
    });
  return <ChoiceRow title={st('trading_bot_advanced_slippage_control')} value={display} onPress={choose} />;
};
