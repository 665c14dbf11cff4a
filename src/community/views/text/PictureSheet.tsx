import { Image } from 'expo-image';
import { useStr } from '@/base/texts/translate';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** One picture of a text, whole. */
export default function PictureSheet({ url, onDone }: { url: string; onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame isFixed title={st('community_picture_title')} onClose={onDone}>
      <Image accessible={false} source={url} contentFit="contain" style={{ flex: 1 }} />
    </SheetFrame>
  );
}
