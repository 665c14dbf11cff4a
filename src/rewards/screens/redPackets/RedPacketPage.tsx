/*
 * Takes the code of a red packet and shows the packet, and leads to the pages for sending packets
 * and for records. Typing, pasting, scanning and opening a link all end in `showPacketFor`, which
 * extracts the code and passes it to `show` from `useRedPacketOpen`. What that hook shows comes
 * back as `dialog`, which has to stay in the rendered content. The content mounts once the account
 * is initialized, and again when the user changes, so that neither the typed text nor other state
 * carries over to another user.
 */
import { useNavigation } from '@react-navigation/native';
import { getStringAsync } from 'expo-clipboard';
import CircleX from 'lucide-react-native/icons/circle-x';
import History from 'lucide-react-native/icons/history';
import ScanLine from 'lucide-react-native/icons/scan-line';
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { QRScannerType } from '@/account/qrSignIn/scanToSignIn';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { ForwardArrow } from '@/component/icon/arrows';
import { FormScroll } from '@/component/page/FormScroll';
import { toast } from '@/component/toast/toast';
import { findCode } from '@/rewards/redPackets/packetLink';
import { GiftIcon } from './components/GiftIcon';
import { packetColors } from './components/packetColors';
import { RedPacketHeader, RedPacketHeaderAction } from './components/RedPacketHeader';
import { useRedPacketOpen } from './open/useRedPacketOpen';

/**
 * Text keys in the order of display. Each is also the React key of its row, so none may occur
 * twice.
 */
const rules = ['red_packet_rule_open', 'red_packet_rule_rest', 'red_packet_own_tip'] as const;

/** Shows the packet of a link, and removes its code from the address at once: the code is enough to take the money. */
const useLinkedPacket = (show: (code: string) => void) => {
  const { gift_box_token: linkedCode } = useParams('RedPacket') ?? {};
  const navigation = useNavigation();
  // Reads the latest `show` and `navigation` without making them dependencies of the effect.
  // `show` is created during rendering, so as a dependency it could run the effect again without a
  // new code.
  const showAndHideCode = useEffectEvent((text: string) => {
    // Clearing the param changes `linkedCode`, so the effect runs once more and stops at its
    // check. It also means that a later link with the same code counts as a change and is shown
    // again.
    navigation.setParams({ gift_box_token: undefined } as object);
    show(text);
  });
  // Runs on mount and on each change of the param, so a link that reaches the page while it is
  // already open is handled, too.
  useEffect(() => {
    if (linkedCode) showAndHideCode(linkedCode);
  }, [linkedCode]);
};

const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { card, link, secondary, secondarySub } = useTheme();
  // Content of the field only. Codes from links and scans are shown without being written here.
  const [text, setText] = useState('');
  const { dialog, show } = useRedPacketOpen();

  /** Shows the packet for a code, or for a text or link that contains one. Returns false if there is no code. */
  const showPacketFor = (input: string): boolean => {
    const code = findCode(input);
    // The toast quotes at most 40 characters of the trimmed input, so a pasted message of 500
    // characters doesn't flood it.
    if (code) show(code);
    else toast(st('red_packet_paste_error_invalid_code', { code: input.trim().slice(0, 40) }));
    // Tells `paste` whether to fill the field, and is also what the scanner gets back from
    // `onResult`.
    return code !== undefined;
  };
  // A link's param passes the same check as typed text, so a param without a valid code ends in
  // the toast.
  useLinkedPacket(showPacketFor);

  const paste = async () => {
    // A failed or denied read counts as an empty clipboard. Without the `catch`, the rejection
    // would go unhandled, as the button discards the promise.
    const clipboardText = await getStringAsync().catch(() => '');
    // Whitespace alone counts as empty. When a message with a code is pasted, the field gets just
    // the code; without a code, it keeps its previous text.
    if (!clipboardText.trim()) toast(st('red_packet_paste_error_empty'));
    else if (showPacketFor(clipboardText)) setText(findCode(clipboardText) ?? '');
  };
  // Offered only while the field is empty: once there is text, the button for clearing it takes
  // the same place.
  const scan = () =>
    navigate('RQScanner', {
      title: st('qr_scanner_title'),
      // Accepts any code, unlike `withdraw`, which accepts addresses only.
      from: QRScannerType.login,
      onResult: showPacketFor,
    });

  return (
    <>
      <View style={style.card}>
        <FormField
          label={st('red_packet_code')}
          labelStyle={{ backgroundColor: card }}
          value={text}
          onChange={setText}
          autoCapitalize="none"
          autoComplete="off"
          returnKeyType="go"
          onSubmitEditing={() => showPacketFor(text)}
          button={
            <View style={style.tools}>
              {text ? (
                <TouchableOpacity
                  aria-label={st('input_clear')}
                  onPress={() => setText('')}
                  style={style.tool}
                >
                  <CircleX size={16} color={secondary} />
                </TouchableOpacity>
              ) : (
                <TouchableOpacity aria-label={st('word_scan_a_code')} onPress={scan} style={style.tool}>
                  <ScanLine size={20} color={secondary} />
                </TouchableOpacity>
              )}
              <TouchableOpacity onPress={() => void paste()} style={style.tool}>
                <Text style={[style.paste, { color: link }]}>{st('paste_button_text')}</Text>
              </TouchableOpacity>
            </View>
          }
        />
        <VButton
          type={VButtonType.primary}
          text={st('red_packet_look')}
          disabled={!text.trim()}
          onPress={() => showPacketFor(text)}
        />
      </View>
      <TouchableOpacity onPress={() => navigate('RedPacketCreation')} style={[style.card, style.send]}>
        <GiftIcon size={48} />
        <View style={style.words}>
          <Text style={style.title}>{st('red_packet_send_title')}</Text>
          <Text style={style.text}>{st('red_packet_send_tip')}</Text>
        </View>
        <ForwardArrow size={20} color={secondarySub} />
      </TouchableOpacity>
      <View style={style.rules}>
        <Text role="heading" style={style.title}>
          {st('red_packet_rules')}
        </Text>
        {rules.map((rule) => (
          <Text key={rule} style={style.text}>
            {st(rule)}
          </Text>
        ))}
      </View>
      {dialog}
    </>
  );
};

/** Opens and sends red packets. Guests can look at packets, too. */
export default function RedPacketPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  // Guests have no `userId`, so their content gets the key `guest`. Mounting before
  // `isInitialized` could start with that key and mount again when the id arrives. A packet shown
  // from a link would then be lost, as its code has already been removed from the params.
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  return (
    <View style={style.page}>
      <FormScroll contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <View style={style.band}>
          <RedPacketHeader
            title={st('red_packet')}
            end={
              <RedPacketHeaderAction
                label={st('red_packet_records')}
                icon={<History size={20} color={packetColors.white} />}
                onPress={() => navigate('RedPacketRecords')}
              />
            }
          />
          <Text style={style.headline}>{st('red_packet_claim')}</Text>
        </View>
        <View style={style.content}>{isInitialized && <Content key={userId ?? 'guest'} />}</View>
      </FormScroll>
    </View>
  );
}

/**
 * `content` moves up by 84 into the 100 points of padding below the headline, which leaves at
 * least 16 between headline and first card, so change both values together. `send` is applied
 * after `card`, and its gap of 12 replaces the 16 there. `tool` keeps the small icons easy to hit
 * with at least 44 points each way.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bgUI },
  // The first card overlaps its lower end.
  band: { minHeight: 300, paddingBottom: 100, backgroundColor: packetColors.band },
  headline: {
    paddingHorizontal: 24,
    paddingTop: 24,
    ...font.figure,
    fontWeight: '600',
    color: packetColors.white,
  },
  content: { gap: 12, marginTop: -84, paddingHorizontal: 16 },
  card: { gap: 16, padding: 16, borderRadius: corner.card, backgroundColor: t.card },
  tools: { flexDirection: 'row', alignItems: 'center' },
  tool: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 8 },
  paste: { ...font.body, fontWeight: '600' },
  send: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  rules: { gap: 8, paddingHorizontal: 8, paddingTop: 12 },
}));
