import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';

/** Says of a token that many trade it now. */
export const HotTag3 = ({ level }: { level: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  return level >= 1 ? <TagView style={style.tag}>{st('onchain_hot')}</TagView> : null;
};

const styles = createStyles((t) => ({
  // Where there is little room, the name beside it stays whole: it ends in dots as soon as it lacks a part of a pixel.
  tag: { flexShrink: 10_000, color: t.error, backgroundColor: `${t.error}14` },
}));
