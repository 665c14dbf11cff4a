import Landmark from 'lucide-react-native/icons/landmark';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DataReportTool } from '@/network/report/DataReportTool';
import type { BankChannel } from '../../fiat/bankTransfers';

/** Transfers from the United States have an application of their own, and no company. */
export const ach = 'ACH';

/** Why a company takes no money from the user. */
export const closedText = (st: Translate, { disabledToast = '' }: Partial<BankChannel> = {}) =>
  st(disabledToast, undefined, st('bank_transfer_closed'));

interface ChannelProps {
  name: string;
  text: string;
  isChosen: boolean;
  onPress: () => void;
}

const Channel = ({ name, text, isChosen, onPress }: ChannelProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={[style.channel, isChosen && style.chosen]}
    >
      <Landmark size={24} color={accent} />
      <View style={style.texts}>
        <Text style={style.name}>{name}</Text>
        <Text style={style.text}>{text}</Text>
      </View>
    </TouchableOpacity>
  );
};

interface Props {
  channels: readonly BankChannel[];
  /** The company behind a channel, or `ach`. */
  chosen: string;
  onChoose: (chosen: string) => void;
}

/** The ways to send money from a bank, one of them chosen. */
export const ChannelSelector = ({ channels, chosen, onChoose }: Props) => {
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  const choose = (channel: string) => {
    DataReportTool.report('bank_channel_click', { channel });
    onChoose(channel);
  };
  return (
    <View role="radiogroup" aria-label={st('bank_transfer_title')} style={style.channels}>
      {channels.map((channel) => {
        const { company = '', name, fiat, min, max, isAvailable } = channel;
        return (
          <Channel
            key={company}
            name={`${name} · ${fiat}`}
            text={isAvailable ? `${$num(min)} – ${$num(max, { coin: fiat })}` : closedText(st, channel)}
            isChosen={company === chosen}
            onPress={() => choose(company)}
          />
        );
      })}
      <Channel
        name={`${st('ach_deposit_title')} · USD`}
        text={st('ach_deposit_channel_text')}
        isChosen={chosen === ach}
        onPress={() => choose(ach)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  channels: { gap: 8 },
  channel: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: t.frame,
  },
  chosen: { borderColor: t.accent },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
