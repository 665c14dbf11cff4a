/*
 * Offers the ways to deposit in a sheet, each as a row that leads to its own page. The rows come
 * from a fixed table, and the server's tags can add a badge to a row by its channel name. A tap
 * reports the channel, hides its badge and then closes the sheet to open the page. Support entries
 * are added below by locale and skip the reporting and the badges.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Headset from 'lucide-react-native/icons/headset';
import Landmark from 'lucide-react-native/icons/landmark';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { runAndCloseSheets } from '@/component/alert/showQuestion';
import { GradientFill } from '@/component/drawing/GradientFill';
import { IconRow } from '@/component/row/IconRow';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { report } from '@/network/report/analytics';
import { useWalletTags } from '@/wallet/transfer/useWalletTags';

/** The first value is the channel's name in analytics and in the tags from the server. */
const channels = [
  ['card', CreditCard, 'deposit_by_card', () => navigate('QuickBuyCrypto')],
  ['bank', Landmark, 'deposit_by_bank', () => navigate('BankTransferPage')],
  ['coins', ArrowDownToLine, 'deposit_by_coins', () => navigate('Deposit')],
] as const;

/** Badge for new payment methods. */
const ActivityTag = ({ text }: { text?: string }) => {
  // Must stay above the early return, as hooks have to run in the same order in every render.
  const style = useStyle(styles);
  // Covers both tags that haven't loaded and a channel without a tag, so the caller can pass the
  // text unchecked.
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

/** Additional entries below the deposit methods: a link to the customer service, which only the Chinese app has here. */
const useWalletCardSecConfigs = () => {
  const st = useStr();
  // The other hook is called before this return for the same reason. An empty list adds no rows.
  if (useLocale() !== 'zh-CN') return [];
  return [{ icon: Headset, title: st('title_service'), onPress: () => navigate('SupportPage') }];
};

/** Deposit methods: card, bank transfer or coins. `from`: the page that opened the sheet, for analytics. */
export default function FiatDepositSheetView({ from }: { from: string }) {
  const st = useStr();
  const { value: tags, clearLocal: hideTag } = useWalletTags();
  const additionalEntries = useWalletCardSecConfigs();
  // Called during rendering for each row, and returns the handler that runs on the tap.
  const open = (channel: string, openPage: () => void) => () => {
    report('deposit_channel_click', { from, channel });
    const tag = tags?.[channel];
    // Hides the badge once its channel has been opened. The tag's id goes along to tell which tag
    // was seen.
    if (tag) hideTag(channel, tag.id);
    // `runAndCloseSheets` returns a handler, so it has to be called here. The additional entries
    // below pass that handler directly to `onPress`.
    runAndCloseSheets(openPage)();
  };
  return (
    <SheetFrame title={st('deposit_sheet_title')} onClose={() => appSheet.dismiss()}>
      {channels.map(([channel, icon, title, openPage]) => (
        <IconRow
          key={channel}
          icon={icon}
          title={st(title)}
          mark={<ActivityTag text={tags?.[channel]?.text} />}
          onPress={open(channel, openPage)}
        />
      ))}
      {additionalEntries.map(({ onPress, ...entry }) => (
        <IconRow key={entry.title} {...entry} onPress={runAndCloseSheets(onPress)} />
      ))}
    </SheetFrame>
  );
}

/**
 * The badge has a fixed height of 14, equal to the line height of its text. That is why the text
 * doesn't grow with the system's font size, and why the gradient is clipped to the rounded
 * corners.
 */
const styles = createStyles(() => ({
  badge: {
    height: 14,
    paddingHorizontal: 5,
    borderRadius: corner.tag,
    overflow: 'hidden',
    justifyContent: 'center',
  },
  badgeText: { fontSize: 10, lineHeight: 14, fontWeight: 'bold', fontStyle: 'italic', color: '#FFFFFF' },
}));
