/*
 * Renders one button for each way to open an alert, from a map of labels to functions. Pressing a
 * button calls its function, which opens the alert with sample texts. Where the alert gives an
 * answer, the function passes the resulting observable to `showAnswer`, which reports it in a
 * toast.
 */
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useTheme } from '@/base/theme/styles';
import { AlertIfUserNeedSubmitText } from '@/component/alert/AlertIfUserNeedSubmitText';
import { AlertOb } from '@/component/alert/AlertOb';
import { presentInDialog, presentInSheet } from '@/component/alert/presenters';
import { showExplanation } from '@/component/alert/showExplanation';
import { alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { VButton } from '@/component/button/VButton';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { longText, shortText } from '../samples';

const title = 'Stop the bot?';

/** Shows the user's answer in a toast. */
const showAnswer = (question: Observable<unknown>) => {
  // Shows one toast per emitted value, and none if the observable completes without a value.
  // `String` accepts whatever type an alert answers with: `delete` gives "Answer: delete".
  question.subscribe((answer) => toast(`Answer: ${String(answer)}`));
};

/** Content that is a component instead of a text. */
const Drawn = () => <Text style={{ color: useTheme().velkor }}>{shortText}</Text>;

/** Functions that open an alert, by the label of their button. */
const examples: Record<string, () => void> = {
  // The calls sit inside arrow functions, so nothing opens until a button is pressed.
  AlertOb: () => showAnswer(AlertOb({ title, content: longText, okText: 'Stop' })),
  'AlertOb, very long': () => showAnswer(AlertOb({ title, content: longText.repeat(8), okText: 'Stop' })),
  // `onDontShowAgain` adds a checkbox for users who don't want to be asked again.
  'AlertOb, which can be switched off': () =>
    showAnswer(
      AlertOb({ title, content: shortText, okText: 'Stop', onDontShowAgain: () => toast('Never again') }),
    ),
  // Explanations ask nothing, so their result isn't passed to `showAnswer`. Their content can be a
  // text or an element.
  showExplanation: () => showExplanation({ title: 'Margin', content: longText }),
  'showExplanation, drawn': () => showExplanation({ title: 'Margin', content: <Drawn /> }),
  'showQuestion, three answers': () =>
    showAnswer(
      showQuestion(
        presentInDialog,
        alertWithChoices({ title, content: shortText }, [
          { name: 'Later', answer: 'later' },
          { name: 'Delete', answer: 'delete' },
          { name: 'Keep', answer: 'keep' },
        ]),
      ),
    ),
  'showQuestion, in a sheet': () =>
    showAnswer(
      showQuestion<string>(presentInSheet(), ({ answerWith, close }) => (
        <SheetFrame
          title={title}
          actions={[
            { text: 'Cancel', onPress: close },
            { text: 'Stop', onPress: answerWith('stop') },
          ]}
        >
          {longText}
        </SheetFrame>
      )),
    ),
  // `true`: the user is an expert, who can add a note for followers.
  AlertIfUserNeedSubmitText: () => showAnswer(AlertIfUserNeedSubmitText(true)),
};

/**
 * To add an example, add an entry to the map. `Object.entries` keeps the order in which these
 * labels are written, and a label is also the React key, which works because keys of an object are
 * unique.
 */
export default function Alerts() {
  return (
    <Examples>
      <Example name="Press to open">
        <View style={{ gap: 8 }}>
          {Object.entries(examples).map(([name, open]) => (
            <VButton key={name} text={name} onPress={open} />
          ))}
        </View>
      </Example>
    </Examples>
  );
}
