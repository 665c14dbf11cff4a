/*
 * Shows the notes that belong to a scene as starred lines inside a bordered card. The scene is
 * looked up in a table of message ids, and each id found is translated when its line is rendered.
 */
import { StyleSheet, Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { gold } from '@/card/views/gold/gold';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';

export const PayCardBenefitDescScene = { PAY_CARD_LOUNGE: 'pay_card_lounge' } as const;

/**
 * The key can be any string, so `Partial` makes the result of a lookup possibly undefined. For a
 * scene without an entry the card is rendered with no lines in it.
 */
const lines: Partial<Record<string, readonly PlainMessageId[]>> = {
  [PayCardBenefitDescScene.PAY_CARD_LOUNGE]: [
    'pay_card_lounge_desc_1',
    'pay_card_lounge_desc_2',
    'pay_card_lounge_desc_3',
  ],
};

/** Notes on a benefit. Only the lounge has some at present. */
export const BenefitDesc = ({ scene }: { scene: string }) => {
  const st = useStr();
  return (
    <GradientBorderCard style={{ paddingBottom: 20 }}>
      {lines[scene]?.map((id) => (
        <View key={id} style={styles.line}>
          <Text style={styles.text}>*</Text>
          <Text style={[styles.text, styles.lineText]}>{st(id)}</Text>
        </View>
      ))}
    </GradientBorderCard>
  );
};

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 6, paddingVertical: 2 },
  text: { ...font.body, color: gold.quiet },
  lineText: { flex: 1 },
});
