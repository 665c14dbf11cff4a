/*
 * Shows a link as a QR code in a sheet and saves it as a picture. `save` renders the view behind
 * `qrCodeRef`, hands the image to `savePictureToPhotos` and calls `onDone` only after success;
 * otherwise the sheet stays open for another try.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { savePictureToPhotos } from '@/component/picture/savePictureToPhotos';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { now } from '@/network/clock/now';
import { renderView } from '@/platform/picture/renderView';
import { ShareQR } from '@/share/views/ShareQR';

/**
 * Used for the code on screen and for the picture, so that both have the same size.
 */
const side = 244;

/** Id in the link, used as the file name. */
const idInLink = (uri: string) => /\/([\w-]+)(?:\?|$)/.exec(uri)?.[1];

/** QR code of a link, which can be saved as a picture. */
export default function ShareQrCode({ uri, onDone }: { uri: string; onDone: () => void }) {
  const st = useStr();
  const qrCodeRef = useRef<View>(null);
  const [isBusy, setBusy] = useState(false);
  const save = async () => {
    if (!qrCodeRef.current) return;
    setBusy(true);
    try {
      // A link ending in `/Ab-1?x=2` gives a name that starts with `Ab-1_`. Without an id,
      // `filter` drops the empty part, so no underscore leads.
      const name = [idInLink(uri), now()].filter(Boolean).join('_');
      const image = await renderView(qrCodeRef.current, { width: side, height: side, name });
      const { isSaved } = await savePictureToPhotos(image);
      setBusy(false);
      // Nothing was thrown, but nothing was saved either, so the sheet stays without a message.
      if (!isSaved) return;
      toast(st('share_save_image_successfully'));
      onDone();
    } catch {
      toast(st('share_save_failed'));
      setBusy(false);
    }
  };
  return (
    <SheetFrame
      title={st('share_qrcode')}
      onClose={onDone}
      actions={[{ text: st('share_qrcode_save'), loading: isBusy, onPress: () => void save() }]}
    >
      <View style={styles.frame}>
        <View ref={qrCodeRef} collapsable={false} role="img" aria-label={uri} style={styles.code}>
          <ShareQR size={side} qrUrl={uri} />
        </View>
      </View>
    </SheetFrame>
  );
}

/**
 * The rounding sits on `frame`, outside the rendered view, so the picture keeps square corners.
 */
const styles = StyleSheet.create({
  frame: { alignSelf: 'center', borderRadius: 8, overflow: 'hidden' },
  // Transparent corners would be visible in the saved picture.
  code: { backgroundColor: '#FFFFFF' },
});
