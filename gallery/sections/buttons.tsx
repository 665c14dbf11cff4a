/*
 * Shows the button components side by side in their main states: ready, disabled, loading, small
 * and with labels of different lengths. The buttons hold no state here, and most handlers are
 * empty or left out. Only `BackToTopButton` gives visible feedback, through a toast.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { ButtonRow } from '@/component/button/ButtonRow';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';

export default function Buttons() {
  // Needed for the `TouchableOpacity` example alone: it wraps a text of the caller, who therefore
  // has to colour it.
  const { accent } = useTheme();
  // The three `ButtonRow` samples differ in the length of their labels: two short ones, then a
  // long second one, then a long first one. Keep that spread when changing the words, as it shows
  // how the row divides its width.
  return (
    <Examples>
      <Example name="VButton">
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" onPress={() => {}} />
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" disabled />
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" loading />
        <VButton type={VButtonType.close} text="" />
      </Example>
      <Example name="ButtonRow">
        <ButtonRow actions={[{ text: 'Cancel' }, { text: 'Buy 0.5 BTC' }]} />
        <ButtonRow actions={[{ text: 'Leave them out' }, { text: 'A rather long way of saying yes' }]} />
        <ButtonRow actions={[{ text: 'A rather long way of saying no' }, { text: 'Save' }]} />
      </Example>
      <Example name="VButton, small">
        <View style={styles.row}>
          <VButton text="Close all" style={styles.small} textStyle={{ fontSize: 13 }} />
          <VButton
            type={VButtonType.primary}
            text="Close all"
            style={styles.small}
            textStyle={{ fontSize: 13 }}
          />
        </View>
      </Example>
      <Example name="PrimaryButton">
        <PrimaryButton title="Try again" onPress={() => {}} />
        <PrimaryButton title="Try again" onPress={() => {}} isDisabled />
      </Example>
      <Example name="BackToTopButton">
        <View style={styles.corner}>
          <BackToTopButton bottom={0} backToTopCallBack={() => toast('At the top')} />
        </View>
      </Example>
      <Example name="TouchableOpacity">
        <TouchableOpacity>
          <Text style={{ color: accent }}>All orders</Text>
        </TouchableOpacity>
      </Example>
    </Examples>
  );
}

/**
 * `small` lowers the minimum height instead of fixing the height, so a button can still grow with
 * its text. `corner` gives the box around `BackToTopButton` a height of its own, whatever the
 * button measures.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  corner: { height: 40 },
  small: { minHeight: 32 },
});
