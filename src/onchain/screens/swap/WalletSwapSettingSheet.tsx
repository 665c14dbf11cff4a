import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { SwapSettings } from '@/onchain/swap/settings';
import { areSettingsValid, SettingFields } from './SettingFields';

interface Props {
  settings: SwapSettings;
  /** Gas limit of the quote, to calculate the fee. Undefined without a quote. */
  gasLimit?: string;
  /** Recommended slippage limit, in percent. */
  autoSlippage?: string;
  onConfirmPress: (settings: SwapSettings) => void;
  onDone: () => void;
}

/** Settings for the next swap. */
export default function WalletSwapSettingSheet({ onConfirmPress, onDone, ...props }: Props) {
  const st = useStr();
  const [settings, setSettings] = useState(props.settings);
  const confirm = () => {
    onDone();
    onConfirmPress(settings);
  };
  return (
    <SheetFrame
      title={st('onchain_swap_settings')}
      onClose={onDone}
      actions={[{ text: st('word_save'), disabled: !areSettingsValid(settings), onPress: confirm }]}
    >
      <SettingFields {...props} settings={settings} onChange={setSettings} />
    </SheetFrame>
  );
}
