/*
 * Draws the person, the document and the sheet of paper as vector shapes, then lays the words of
 * the note over the paper as ordinary text. The note can thus be translated and shrinks to fit its
 * three lines. The colours come from the theme, and the label on the outer view describes the
 * whole drawing to screen readers.
 */
import { Text, View } from 'react-native';
import Svg, { Circle, Path, Rect } from 'react-native-svg';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Example of the photo that users send to unlink a phone number or email address: their face, a document, and a note. */
export const SamplePhoto = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Renames the theme's colours after what they paint here: outlines, paper, and the person's
  // body.
  const { secondarySub: line, raised: paper, frame: body } = useTheme();
  // Later shapes cover earlier ones, so the document and the paper must follow the body, which
  // they overlap.
  return (
    <View role="img" aria-label={st('kyc_unbind_sample')} style={style.frame}>
      <Svg width={264} height={168} viewBox="0 0 264 168">
        <Path d="M52 168c0-46 32-68 80-68s80 22 80 68z" fill={body} />
        <Circle cx={132} cy={56} r={34} fill={body} stroke={line} strokeWidth={1.5} />
        <Path d="M120 66q12 10 24 0M120 50v3M144 50v3" stroke={line} strokeWidth={2} fill="none" />
        <Rect x={20} y={104} width={88} height={54} rx={6} fill={paper} stroke={line} strokeWidth={1.5} />
        <Circle cx={40} cy={126} r={8} fill={body} />
        <Path
          d="M28 146q12-14 24 0M60 120h38M60 131h38M60 142h24"
          stroke={line}
          strokeWidth={2}
          fill="none"
        />
        <Rect x={152} y={96} width={96} height={62} rx={2} fill={paper} stroke={line} strokeWidth={1.5} />
      </Svg>
      <View style={style.note}>
        <Text adjustsFontSizeToFit numberOfLines={3} style={style.noteText}>
          {st('kyc_unbind_note')}
        </Text>
      </View>
    </View>
  );
};

/**
 * The frame is as large as the `viewBox`, so one unit of the drawing equals one unit of layout.
 * The note lies within the paper at x 152, y 96: 4 units in from each side (156, width 96 - 8 =
 * 88) and 2 from top and bottom (98, height 62 - 4 = 58). Move both together.
 */
const styles = createStyles((t) => ({
  frame: { width: 264, height: 168, alignSelf: 'center' },
  note: { position: 'absolute', left: 156, top: 98, width: 88, height: 58, justifyContent: 'center' },
  noteText: { ...font.tag, textAlign: 'center', color: t.accent },
}));
