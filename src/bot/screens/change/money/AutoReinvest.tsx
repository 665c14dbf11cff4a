/*
 * Shows one switch, preset to the grid's current reinvestment setting, and sends the new value
 * when the user confirms.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { changeAutoReinvest } from '@/bot/change/money/autoReinvest';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';

/** Turns on or off that a spot grid invests its profit by itself. */
const AutoReinvest = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  // Counts as off if the order has no such grid data or setting.
  const isCurrentlyOn = gridSinceV4(order)?.profitAutoReinvest ?? false;
  // Only the first render uses this initial value. Later changes to the order affect the
  // comparison that disables the button, not the switch.
  const [isOn, setOn] = useState(isCurrentlyOn);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('running_reinvest_title')}
      action={st('bot_basket_button')}
      isDisabled={isOn === isCurrentlyOn}
      onSend={() => changeAutoReinvest(order, isOn)}
    >
      <SwitchRow title={st('bot_auto_reinvest')} value={isOn} onChange={setOn} />
    </ChangeSheet>
  );
};
export default AutoReinvest;
