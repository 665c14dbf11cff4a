/*
 * Shows a receipt's photo as a square tile, whose look follows from three fields of the image:
 * `downloadFailed`, `dataUrl` and `file_key`. The tile has no state, so retrying and removing are
 * passed to the owner, who changes the image. A press on a loaded photo opens it in a sheet.
 */
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import { Image, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { RemovePicture } from '@/component/picture/RemovePicture';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { VoucherImage } from './useVoucher';

interface Props {
  image: VoucherImage;
  /** Position of the photo, starting at 1. */
  number: number;
  onRemove: () => void;
  onRetry: () => void;
}

const LargePhoto = ({ image, onClose }: { image: VoucherImage; onClose: () => void }) => (
  <SheetFrame isFixed title={image.name} onClose={onClose}>
    <Image
      accessibilityLabel={image.name}
      source={{ uri: image.dataUrl }}
      resizeMode="contain"
      style={useStyle(styles).large}
    />
  </SheetFrame>
);

/**
 * `close` is read inside the callback, which runs only after `openSheet` has returned. Passing
 * `close` itself as a prop would read the constant before it has a value.
 */
const showLarge = (image: VoucherImage) => {
  const close = openSheet(<LargePhoto image={image} onClose={() => close()} />);
};

/** Photo of a receipt, which can be enlarged and removed. */
export const VoucherPhoto = ({ image, number, onRemove, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { dataUrl, file_key, downloadFailed } = image;
  const isDownloading = !dataUrl;
  // A photo just picked has data but no key until its upload ends, while a saved receipt has a key
  // but no data until its download ends.
  const isUploading = !file_key;
  // A failed download comes first, as such an image would otherwise look like one that is still
  // loading. While uploading, the photo stays visible under a dark veil with a white ring, and can
  // already be enlarged. While downloading, there is no veil and the press is disabled. The button
  // for removing is outside these cases, so it is there in each of them.
  return (
    <View style={style.tile}>
      {downloadFailed ? (
        <TouchableOpacity onPress={onRetry} style={style.middle}>
          <RotateCw size={20} color={accent} />
          <Text style={style.text}>{st('common_try_again')}</Text>
        </TouchableOpacity>
      ) : (
        <TouchableOpacity
          aria-label={st('card_receipt_show', { number })}
          disabled={isDownloading}
          onPress={() => showLarge(image)}
          style={style.middle}
        >
          {!isDownloading && <Image accessible={false} source={{ uri: dataUrl }} style={style.photo} />}
          {(isDownloading || isUploading) && (
            <View style={[style.middle, !isDownloading && style.veil]}>
              <LoadingRing size={24} color={isDownloading ? undefined : '#FFFFFF'} />
            </View>
          )}
        </TouchableOpacity>
      )}
      <RemovePicture label={st('card_receipt_remove', { number })} onPress={onRemove} />
    </View>
  );
};

const styles = createStyles((t) => ({
  tile: { flex: 1, aspectRatio: 1, borderRadius: corner.card, overflow: 'hidden', backgroundColor: t.fill },
  middle: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
  photo: { width: '100%', height: '100%' },
  veil: { backgroundColor: '#0000008C' },
  text: { paddingHorizontal: 4, ...font.label, textAlign: 'center', color: t.accent },
  large: { flex: 1, marginBottom: 16 },
}));
