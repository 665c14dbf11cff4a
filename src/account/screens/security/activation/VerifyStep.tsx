/*
 * Draws a row of numbered steps and highlights each one up to `stepIndex`. One pass over `titles`
 * derives number, colours and accessibility state from a title's position, so nothing is stored
 * between renders.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * The order sets the step numbers. The texts also serve as React keys, so they must differ from
 * each other.
 */
const titles = ['kyc_verify_page_title', 'withdraw.page.verify.sec.title'] as const;

/** Progress of the steps before the first withdrawal: 1 is the identity verification, 2 are the security settings. */
export const VerifyStep = ({ stepIndex = 1 }: { stepIndex?: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="list" style={style.bar}>
      {titles.map((title, index) => {
        const step = index + 1;
        // Earlier steps stay highlighted: with `stepIndex` 2, both are reached, but only the
        // second gets `aria-current`.
        const isReached = step <= stepIndex;
        return (
          <View
            key={title}
            role="listitem"
            aria-current={step === stepIndex ? 'step' : undefined}
            style={style.step}
          >
            <View style={[style.line, index ? style.lineBefore : style.lineAfter]} />
            <View style={[style.dot, isReached && style.reachedDot]}>
              <Text style={[style.number, isReached && style.reachedNumber]}>{step}</Text>
            </View>
            <Text style={[style.title, isReached && style.reachedTitle]}>{st(title)}</Text>
          </View>
        );
      })}
    </View>
  );
};

/**
 * Sizes depend on each other: `top` 20 is half the 40 high dot, and the line's 75 is half the
 * step's 150. The two halves therefore meet between the steps, and the dot, drawn later, covers
 * the line's inner end.
 */
const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', justifyContent: 'center' },
  step: { width: 150, alignItems: 'center', gap: 8, paddingHorizontal: 4 },
  line: { position: 'absolute', top: 20, width: 75, height: 1, backgroundColor: t.secondarySub },
  lineAfter: { end: 0 },
  lineBefore: { start: 0 },
  dot: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: t.secondarySub,
    backgroundColor: t.bg,
  },
  reachedDot: { borderColor: t.accent, backgroundColor: t.accent },
  number: { fontSize: 16, fontWeight: '600', color: t.secondary },
  reachedNumber: { color: t.onAccent },
  title: { ...font.label, textAlign: 'center', color: t.secondary },
  reachedTitle: { color: t.accent },
}));
