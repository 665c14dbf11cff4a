/*
 * Shows a user's text through `CoinMentionText`, cut to a few lines with a button below if it is
 * long. Length is estimated from the string and not measured on screen. Once opened, a text stays
 * open as long as the component is mounted.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CoinMentionText } from './CoinMentionText';

const foldedLines = 6;
/**
 * The pair \r\n comes first so that it counts as one break and not as two.
 */
const breaks = /\r\n|[\n\v\f\r\u0085\u2028\u2029]/;
/**
 * Either limit is enough: 301 characters in one line are long, and so are 7 short lines, as 6
 * breaks give 7 parts. Exactly 300 characters in 6 lines are not.
 */
const isLong = (text: string) => text.length > 300 || text.split(breaks).length > foldedLines;

interface Props {
  text: string;
  /** Shows long texts in full, as on a post's own page. */
  isWhole?: boolean;
}

/** A user's text. Long texts in lists are folded until the user opens them. */
export const FoldableText = ({ text, isWhole = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [isOpen, setOpen] = useState(false);
  const isFolded = !isOpen && !isWhole && isLong(text);
  return (
    <>
      <CoinMentionText text={text} numberOfLines={isFolded ? foldedLines : undefined} style={style.text} />
      {isFolded && (
        <TouchableOpacity onPress={() => setOpen(true)} style={style.more}>
          <Text style={style.moreText}>{st('community_read_on')}</Text>
        </TouchableOpacity>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.accent, overflow: 'hidden' },
  more: { minHeight: 44, justifyContent: 'center', alignSelf: 'flex-start' },
  moreText: { ...font.body, fontWeight: '600', color: t.accent },
}));
