import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';

/** Tag for frequently traded tokens, which have a `level` of at least 1. */
export const HotTag3 = ({ level }: { level: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  return level >= 1 ? <TagView style={style.tag}>{st('onchain_hot')}</TagView> : null;
};

const styles = createStyles((t) => ({
  // Only the tag shrinks, not the name next to it, which would be truncated if it lacked even a fraction of a pixel.
  tag: { flexShrink: 10_000, color: t.error, backgroundColor: `${t.error}14` },
}));
