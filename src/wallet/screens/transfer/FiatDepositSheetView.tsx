import type { LucideIcon } from 'lucide-react-native';
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Headset from 'lucide-react-native/icons/headset';
import Landmark from 'lucide-react-native/icons/landmark';
import { Text, View } from 'react-native';
import { thenAll } from '@/component/alert/ask';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { GradientFill } from '@/component/view/GradientFill';
import { report } from '@/network/report/analytics';
import { useWalletTags } from '../../transfer/useWalletTags';

const channels = [
  ['card', CreditCard, 'deposit_by_card', 'deposit_by_card_text', () => navigate('QuickBuyCrypto')],
  ['bank', Landmark, 'deposit_by_bank', 'deposit_by_bank_text', () => navigate('BankTransferPage')],
  ['coins', ArrowDownToLine, 'deposit_by_coins', 'deposit_by_coins_text', () => navigate('Deposit')],
] as const;

/** A small badge for what is new. */
const ActivityTag = ({ text }: { text: string }) => {
  const style = useStyle(styles);
  if (!text) return null;
  return (
    <View style={style.badge}>
      <GradientFill colors={['#6028FF', '#FF28E9']} end={[1, 0]} />
      <Text maxFontSizeMultiplier={1} style={style.badgeText}>
        {text}
      </Text>
    </View>
  );
};

interface EntryProps {
  icon: LucideIcon;
  title: string;
  text?: string;
  tag?: string;
  onPress: () => void;
}

const Entry = ({ icon: Icon, title, text, tag = '', onPress }: EntryProps) => {
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.entry}>
      <Icon size={24} color={accent} />
      <View style={style.texts}>
        <View style={style.line}>
          <Text style={style.title}>{title}</Text>
          <ActivityTag text={tag} />
        </View>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** What the wallet offers in some languages only. */
const useWalletCardSecConfigs = () => {
  const st = useStr();
  if (useLocale() !== 'zh-CN') return [];
  return [{ icon: Headset, title: st('title_service'), onPress: () => navigate('SupportPage') }];
};

/** The ways in which money gets into the account. */
export default function FiatDepositSheetView({ from }: { from: string }) {
  const st = useStr();
  const sheet = useAppSheet();
  const { value, clearLocal } = useWalletTags();
  const further = useWalletCardSecConfigs();
  const open = (channel: string, go: () => void) => () => {
    report('deposit_channel_click', { from, channel });
    const tag = value?.[channel];
    if (tag) clearLocal(channel, tag.id);
    thenAll(go)();
  };
  return (
    <SheetFrame title={st('deposit_sheet_title')} onClose={() => sheet.dismiss()}>
      {channels.map(([channel, icon, title, text, go]) => (
        <Entry
          key={channel}
          icon={icon}
          title={st(title)}
          text={st(text)}
          tag={value?.[channel]?.text}
          onPress={open(channel, go)}
        />
      ))}
      {further.map(({ onPress, ...entry }) => (
        <Entry key={entry.title} {...entry} onPress={thenAll(onPress)} />
      ))}
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  entry: { minHeight: 72, flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 12 },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
  badge: { height: 14, paddingHorizontal: 5, borderRadius: 4, overflow: 'hidden', justifyContent: 'center' },
  badgeText: { fontSize: 10, lineHeight: 14, fontWeight: 'bold', fontStyle: 'italic', color: '#FFFFFF' },
}));
