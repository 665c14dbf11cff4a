/*
 * Shows one picture in a sheet, with the same translated words as the sheet's title and the
 * picture's label, and leaves closing to `onDone`.
 */
import { useStr } from '@/base/texts/translate';
import { ZoomedPicture } from '@/component/picture/PictureViewer';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** One picture of a text, whole. */
export default function PictureSheet({ url, onDone }: { url: string; onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame isFixed title={st('community_picture_title')} onClose={onDone}>
      <ZoomedPicture uri={url} label={st('community_picture_title')} />
    </SheetFrame>
  );
}
