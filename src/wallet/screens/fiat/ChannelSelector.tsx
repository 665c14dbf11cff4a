import Landmark from 'lucide-react-native/icons/landmark';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useNum } from '@/base/texts/numbers';
import { type Translate, useStr } from '@/base/texts/translate';
import { Options } from '@/component/choice/Options';
import type { BankChannel } from '@/wallet/fiat/bankTransfers';

/** Transfers from banks in the United States (ACH). They have no payment company: the user applies for them with a form. */
export const ach = 'ACH';

/** Explains why a payment company isn't available to the user. `disabledToast` is a text id from the server. */
export const closedText = (st: Translate, { disabledToast = '' }: Partial<BankChannel> = {}) =>
  st(disabledToast, undefined, st('bank_transfer_closed'));

interface Props {
  channels: readonly BankChannel[];
  /** Payment company, or `ach`. */
  chosen: string;
  onChoose: (chosen: string) => void;
}

/**
 * Selects a payment company, or transfers from the United States. Closed companies can be selected, too: when the user continues,
 * the page explains why they are closed.
 */
export const ChannelSelector = ({ channels, chosen, onChoose }: Props) => {
  const st = useStr();
  const num = useNum();
  const choose = (channel: string) => {
    DataReportTool.report('bank_channel_click', { channel });
    onChoose(channel);
  };
  return (
    <Options
      aria-label={st('bank_transfer_title')}
      options={[
        ...channels.map((channel) => {
          const { company = '', name, fiat, min, max, isAvailable } = channel;
          return {
            key: company,
            icon: Landmark,
            title: `${name} · ${fiat}`,
            text: isAvailable ? `${num(min)} – ${num(max, { coin: fiat })}` : closedText(st, channel),
          };
        }),
        {
          key: ach,
          icon: Landmark,
          title: `${st('ach_deposit_title')} · USD`,
          text: st('ach_deposit_channel_text'),
        },
      ]}
      chosen={chosen}
      onChoose={choose}
    />
  );
};
