/*
 * Shows a sheet with the ways to send coins and a link for opening a packet. Every entry only
 * navigates, and is wrapped so that the sheet closes with the tap.
 */
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import Gift from 'lucide-react-native/icons/gift';
import UserRound from 'lucide-react-native/icons/user-round';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { runAndCloseSheets } from '@/component/alert/showQuestion';
import { LinkButton } from '@/component/form/LinkButton';
import { IconRow } from '@/component/row/IconRow';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/**
 * The first and last rows open the same page, and only `isToUser` tells them apart. The calls are
 * wrapped in functions so that they run on a tap and not when the module loads. Titles are text
 * keys, which also serve as row keys and so must differ.
 */
const methods = [
  [UserRound, 'internal_account_tab', () => navigate('withdraw', { isToUser: true })],
  [Gift, 'send_by_link', () => navigate('RedPacketCreation')],
  [ArrowUpFromLine, 'send_to_address_text', () => navigate('withdraw')],
] as const;

/** Ways to send coins: to a user, by link, or to an address. A link below them opens red packets that others have sent. */
export default function SendSheet() {
  const st = useStr();
  return (
    <SheetFrame title={st('send_title')} onClose={() => appSheet.dismiss()}>
      {methods.map(([icon, title, open]) => (
        <IconRow key={title} icon={icon} title={st(title)} onPress={runAndCloseSheets(open)} />
      ))}
      <LinkButton
        text={st('send_open_packet')}
        isSubtle
        onPress={runAndCloseSheets(() => navigate('RedPacket'))}
      />
    </SheetFrame>
  );
}
