/*
 * Shows a full-page code scanner that reads from the live camera or from a picked picture, and
 * hands the text to the callback in the route parameters. Both sources end in the same handler,
 * which rejects unusable text with a toast and lets the first usable one close the page. Two refs
 * shared by both sources keep repeated reports from returning a code twice or repeating the same
 * error. Camera access decides what fills the page, while the header and the picture button stay
 * in every state.
 */
import ImageIcon from 'lucide-react-native/icons/image';
import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { QRScannerType } from '@/account/qrSignIn/scanToSignIn';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { extractAddress } from '@/component/link/extractAddress';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageHeader } from '@/component/page/PageHeader';
import { pickPictures } from '@/component/picture/pickPictures';
import { toast, toastError } from '@/component/toast/toast';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { QrCamera, readQrPicture, useCameraAccess } from '@/platform/picture/qrScanner';

/**
 * Side of the square frame, and also the distance the line travels. The frame and hint positions
 * are derived from it: in a window 800 high, the frame starts at 800 / 2 - 125 = 275, and the hint
 * at 400 + 125 + 16 = 541.
 */
const frameSize = 250;

/** Animated line that moves down the frame. */
const ScanLine = () => {
  const style = useStyle(styles);
  const isMotionReduced = useReducedMotion();
  // The initializer function creates the animated value once, so rerenders keep the line's
  // position instead of starting again with a new value.
  const [offset] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // With reduced motion no loop starts, and the line rests where the offset stands, which is the
    // top of the frame at first.
    if (isMotionReduced) return undefined;
    // Each round runs from 0 to 250 in 2.4 seconds at constant speed, then starts again at the
    // top.
    const running = Animated.loop(
      Animated.timing(offset, {
        toValue: frameSize,
        duration: 2400,
        easing: Easing.linear,
        useNativeDriver: false,
      }),
    );
    running.start();
    // Ends the loop on unmount or when the motion setting changes. Without it, the endless
    // animation would go on for a line that is gone or should rest.
    return () => running.stop();
  }, [offset, isMotionReduced]);
  return <Animated.View style={[style.line, { transform: [{ translateY: offset }] }]} />;
};

/**
 * Whether the scanner accepts a code: only addresses for `withdraw`, any text for other pages. `remainColon`: addresses of the
 * page's coin contain a colon.
 */
const isUsableCode = (text: string, from: QRScannerType | undefined, remainColon: boolean): boolean =>
  from === QRScannerType.withdraw ? extractAddress(text, remainColon) !== '' : text !== '';

/** Scans a code with the camera or from a picture, and returns it to the previous page. */
export default function VisionScannerView() {
  // Without parameters the page still works: it has the default title, and any text except an
  // empty one is usable.
  const { title, from, remainColon = false, onResult } = useParams('RQScanner') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const { whiteFont } = useTheme();
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // Pauses the camera while the page isn't active, so that codes aren't read behind another page.
  const isActive = usePageActive();
  // Has three states: `undefined` shows the loading view, false the explanation with a button that
  // asks again, and true the camera.
  const [isAllowed, ask] = useCameraAccess();
  // A ref, because a report that arrives before the next render must already see the change. It is
  // never reset, so one opening of the page returns at most one code.
  const isAccepted = useRef(false);
  // Holds only the latest rejected text: the codes A, A, B, A give three errors, as only the
  // second A repeats its predecessor.
  const lastInvalidCode = useRef('');

  const handleCode = (text: string) => {
    // The camera reports the same code many times a second.
    if (isAccepted.current || text === lastInvalidCode.current) return;
    if (!isUsableCode(text, from, remainColon)) {
      // Must be remembered, or the toast would appear again with each report while the camera
      // points at this code.
      lastInvalidCode.current = text;
      toast(st('qr_scanner_wrong'));
      return;
    }
    // Set before leaving, as the camera can report again while the page closes, and a second
    // `goBack` would close the page below too.
    isAccepted.current = true;
    // Leaves before the callback runs. In the opposite order, `goBack` could close a page that the
    // callback has just opened.
    goBack();
    // Returns the whole code, from which callers extract the address. Opened by a link, the page has no callback.
    if (typeof onResult === 'function') onResult(text);
  };
  // Failures aren't caught here but by the button's handler, which shows them as a toast.
  const readImage = async () => {
    const [image] = await pickPictures({ compressImageQuality: 1 });
    // Nothing was picked, so the page stays as it was, without a message.
    if (!image) return;
    // If the same picture is selected again, its error is shown again.
    lastInvalidCode.current = '';
    // A picture without a readable code gets its own message. A code that was read goes through
    // the same checks as one from the camera, and is dropped if the camera's code was accepted
    // meanwhile.
    const text = await readQrPicture(image.path);
    if (text) handleCode(text);
    else toast(st('qr_scanner_none'));
  };

  // The picture button is outside the access conditions, so a code can be read from a picture even
  // if the camera is denied. The header and this button come last to lie above the camera image.
  return (
    <View style={style.page}>
      {isAllowed === true && (
        <>
          <QrCamera isPaused={!isActive} onRead={handleCode} />
          <View style={[style.frame, { top: height / 2 - frameSize / 2 }]}>
            <ScanLine />
          </View>
          <Text style={[style.hint, { top: height / 2 + frameSize / 2 + 16 }]}>{st('qr_scanner_hint')}</Text>
        </>
      )}
      {isAllowed === undefined && <LoadingView />}
      {isAllowed === false && (
        <View style={style.denied}>
          <Text role="heading" style={style.deniedTitle}>
            {st('qr_scanner_denied_title')}
          </Text>
          <Text style={style.deniedText}>{st('qr_scanner_denied_text')}</Text>
          <VButton
            type={VButtonType.primary}
            text={st('qr_scanner_allow')}
            onPress={ask}
            style={style.allow}
          />
        </View>
      )}
      <View style={style.header}>
        <PageHeader title={title ?? st('qr_scanner_title')} />
      </View>
      <TouchableOpacity
        onPress={() => void readImage().catch(toastError)}
        style={[style.image, { bottom: bottom + 24 }]}
      >
        <View style={style.imageIcon}>
          <ImageIcon size={24} color={whiteFont} />
        </View>
        <Text style={style.imageText}>{st('qr_scanner_picture')}</Text>
      </TouchableOpacity>
    </View>
  );
}

/**
 * The frame clips its content, so the line disappears at the bottom edge at the end of a round
 * instead of being drawn over the hint.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  header: { position: 'absolute', top: 0, start: 0, end: 0, backgroundColor: t.bg },
  frame: {
    position: 'absolute',
    alignSelf: 'center',
    width: frameSize,
    height: frameSize,
    borderWidth: 2,
    borderRadius: corner.card,
    borderColor: t.whiteFont,
    overflow: 'hidden',
  },
  line: { height: 2, backgroundColor: t.action },
  hint: {
    position: 'absolute',
    alignSelf: 'center',
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: corner.control,
    ...font.body,
    color: t.accent,
    backgroundColor: t.bg,
  },
  denied: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, paddingHorizontal: 32 },
  deniedTitle: { ...font.title, fontWeight: '600', color: t.accent },
  deniedText: { ...font.body, color: t.secondary, textAlign: 'center' },
  allow: { width: 180, minHeight: 46, marginTop: 16 },
  image: { position: 'absolute', alignSelf: 'center', alignItems: 'center', gap: 8 },
  imageIcon: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.night,
  },
  imageText: {
    paddingHorizontal: 8,
    borderRadius: corner.tag,
    ...font.body,
    color: t.accent,
    backgroundColor: t.bg,
  },
}));
