/*
 * Shows the app's sheets in two ways: pressed buttons open real sheets over the page, while other
 * examples draw sheet parts in place, often in boxes of fixed height. Opening takes one of three
 * routes: the shared `appSheet` (by `push` or `openSheet`), a `SingleBottomSheetModal` that the
 * page reaches through a ref, or the centre sheet that a hook returns. Sheets opened through
 * `appSheet` keep their choice or text in their own state and close with `appSheet.dismissAll`, so
 * the page stores nothing for them. The parts drawn in place get fixed values and empty handlers
 * or none, so they show looks, not flows.
 */
import BottomSheet from '@gorhom/bottom-sheet';
import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { CustomInput } from '@/component/form/CustomInput';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { BackPressSheetContainer } from '@/component/sheet/BackPressSheetContainer';
import { useAppCenterSheet } from '@/component/sheet/centerSheet';
import { CheckItemSheet, CheckItemView } from '@/component/sheet/CheckItemSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { BSNormalBackground, BSNormalHandle, renderCustomBackdrop } from '@/component/sheet/sheetParts';
import { SettingsBottomSheetTitle, SheetTitle } from '@/component/sheet/SheetTitle';
import { SingleBottomSheetModal, type SingleSheet } from '@/component/sheet/SingleBottomSheetModal';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import { SingleSheetHeader, CloseSheetButton } from '@/component/spare/sheets';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { longText, shortText } from '../samples';

/**
 * `IntervalSheet` starts on 'day' and the `CheckItemSheet` example passes 'week', so both ids have
 * to stay in this list; otherwise no row matches the checked id. The last title is much longer
 * than the others, so the list also shows how a row copes with long text.
 */
const intervals = [
  { id: 'day', title: 'Every day' },
  { id: 'week', title: 'Every week' },
  { id: 'month', title: 'On the first day of every month, unless it is a holiday' },
];

/**
 * Gives sheet parts a definite height to fill. The border counts towards that height in React
 * Native, so a height of 320 leaves 318 for the children.
 */
const Frame = ({ height, children }: { height: number; children: ReactNode }) => {
  const { divider } = useTheme();
  return <View style={{ height, borderWidth: 1, borderColor: divider }}>{children}</View>;
};

/**
 * The choice lives here and not in the page, so a newly mounted sheet starts on 'day' again.
 * Checking a row only moves the mark: a press on the weekly row sets `checkedId` to 'week' and
 * renders the list anew, and the sheet stays until `onClose`.
 */
const IntervalSheet = () => {
  // The state is inferred as a plain string, so the compiler won't notice an initial id that
  // `intervals` lacks.
  const [checkedId, setChecked] = useState('day');
  return (
    <CheckItemSheet
      title="How often"
      itemList={intervals}
      checkedId={checkedId}
      onCheck={({ id }) => setChecked(id)}
      onClose={appSheet.dismissAll}
    />
  );
};

/**
 * The field is controlled: each change goes through `setName`, which renders a new `content`
 * element with the new value. The same state drives the Save button.
 */
const NameSheet = () => {
  const theme = useTheme();
  const [name, setName] = useState('');
  // Runs from the Save button only, which stays disabled while `name` has no text. One space is
  // enough to enable it, since the value isn't trimmed.
  const confirm = () => {
    appSheet.dismissAll();
    // `name` was captured by the render that made this handler, so dismissing the sheet first
    // can't change the message: typing Home gives "Saved Home". The name goes nowhere else.
    toast(`Saved ${name}`);
  };
  // With "handled", a button inside the scroll view gets a tap even while the keyboard is open.
  // React Native's default would spend that first tap on closing the keyboard.
  return (
    <SheetContentWrap
      title="Name of the address"
      content={<CustomInput theme={theme} label="Name" value={name} onTextChanged={setName} />}
      keyboardShouldPersistTaps="handled"
      confirmButton="Save"
      confirmDisabled={!name}
      onConfirm={confirm}
      cancelButton="Cancel"
      onCancel={appSheet.dismissAll}
    />
  );
};

/** Opens any number of sheets on top of each other. */
const StackedSheet = ({ depth }: { depth: number }) => {
  // The next element is made in the handler, not while rendering, or the component would nest
  // itself without end. The page starts at depth 1, so two presses lead to "Sheet 3".
  const next = () => openSheet(<StackedSheet depth={depth + 1} />);
  // The cancel slot doesn't close anything here; it opens the next sheet. Closing is left to the
  // confirm button, which acts the same at any depth.
  return (
    <SheetContentWrap
      title={`Sheet ${depth}`}
      content={shortText}
      cancelButton="One more"
      onCancel={next}
      confirmButton="Close all"
      onConfirm={appSheet.dismissAll}
    />
  );
};

/**
 * The three buttons for few, some and many words share this sheet, so differences in height come
 * from the text alone. `content` takes a string here and an element in `NameSheet`.
 */
const openTextSheet = (title: string, content: string) =>
  openSheet(
    <SheetContentWrap
      title={title}
      content={content}
      confirmButton="Got it"
      onConfirm={appSheet.dismissAll}
    />,
  );

export default function Sheets() {
  const theme = useTheme();
  // Comes from a hook, so it has to be called here and not in a press handler, unlike the imported
  // `appSheet`. `center.dismiss` is handed to a button as a bare function, as
  // `appSheet.dismissAll` is elsewhere, so neither may depend on `this`.
  const center = useAppCenterSheet();
  // Null until the modal below has mounted, hence the optional calls: a `present` before that does
  // nothing. The modal's contents are part of this page's own tree, whereas contents for
  // `appSheet` are created at the press.
  const single = useRef<SingleSheet>(null);
  // `IntervalSheet` is opened twice, held in place by different means: first by turning off the
  // drag gestures, then by catching the back press. In the backdrop example `enableDynamicSizing`
  // is off because the library would otherwise add a snap point for the content's height. The
  // frame of 160 has 158 inside its border, so a sheet of 80 leaves 78 above it to press.
  return (
    <Examples>
      <Example name="appSheet">
        <VButton text="Stack sheets" onPress={() => openSheet(<StackedSheet depth={1} />)} />
        <VButton
          text="With a field"
          onPress={() =>
            appSheet.push({
              content: <NameSheet />,
              // Belongs to the pushed sheet, not to its buttons: neither `confirm` nor the cancel
              // button in `NameSheet` calls it. Saving also shows a toast of its own.
              dismissCallBack: () => toast('The sheet has gone'),
            })
          }
        />
        <VButton
          text="Can't be dragged away"
          onPress={() =>
            openSheet(<IntervalSheet />, {
              dismissOnPanDown: false,
              enableHandlePanningGesture: false,
              enableContentPanningGesture: false,
            })
          }
        />
        <VButton
          text="Back closes nothing"
          onPress={() =>
            openSheet(
              <BackPressSheetContainer
                onBack={() => {
                  // Tells the user why the press had no effect. The sheet's own close handler
                  // calls `appSheet.dismissAll` directly and doesn't pass through here.
                  toast('Please choose first');
                  // Keeps the sheet open.
                  return true;
                }}
              >
                <IntervalSheet />
              </BackPressSheetContainer>,
            )
          }
        />
      </Example>
      <Example name="As high as its text">
        <View style={styles.row}>
          <VButton
            text="Few words"
            style={styles.part}
            onPress={() => openTextSheet('Few words', shortText)}
          />
          <VButton
            text="Some words"
            style={styles.part}
            onPress={() => openTextSheet('Some words', longText)}
          />
          <VButton
            text="Many words"
            style={styles.part}
            onPress={() => openTextSheet('Many words', longText.repeat(6))}
          />
        </View>
      </Example>
      <Example name="SingleBottomSheetModal">
        <VButton text="A sheet of the page" onPress={() => single.current?.present()} />
        <SingleBottomSheetModal ref={single} name="gallery">
          <SingleChooseSheet
            title="A sheet of the page"
            data={<Text style={{ color: theme.accent }}>{shortText}</Text>}
            onClose={() => single.current?.dismiss()}
          />
        </SingleBottomSheetModal>
      </Example>
      <Example name="useAppCenterSheet">
        <VButton
          text="In the middle"
          onPress={() =>
            center.present(
              <View style={styles.dialog}>
                <SettingsBottomSheetTitle text="In the middle" />
                <Text style={{ color: theme.accent }}>{shortText}</Text>
                <VButton text="Close" onPress={center.dismiss} />
              </View>,
              // A tap outside closes it.
              true,
            )
          }
        />
      </Example>
      <Example name="SheetContentWrap">
        <Frame height={320}>
          <SheetContentWrap
            title="Stop the bot"
            content={longText}
            cancelButton="Cancel"
            confirmButton="Stop it"
          />
        </Frame>
        <Frame height={320}>
          <SheetContentWrap
            title="A title that is so long that it needs two lines"
            content={shortText}
            confirmButton="Confirm"
            confirmDisabled
          />
        </Frame>
        <Frame height={240}>
          <SheetContentWrap title="Details" content={shortText} onClose={() => {}} />
        </Frame>
        <Frame height={280}>
          <SheetContentWrap
            title="Order"
            content={shortText}
            onClose={() => {}}
            confirmButton="Order"
            onConfirmLoading
          />
        </Frame>
      </Example>
      <Example name="CheckItemSheet">
        <Frame height={380}>
          <CheckItemSheet
            title="How often"
            content="Choose how often the plan buys."
            itemList={intervals}
            checkedId="week"
            onCheck={() => {}}
            onClose={() => {}}
          />
        </Frame>
      </Example>
      <Example name="CheckItemView">
        <View role="radiogroup">
          <CheckItemView data={{ id: 1, title: 'Chosen' }} checked onPress={() => {}} />
          <CheckItemView data={{ id: 2, name: 'Not chosen' }} checked={false} onPress={() => {}} />
        </View>
      </Example>
      <Example name="BSNormalBackground, BSNormalHandle">
        <View style={{ height: 64, backgroundColor: theme.frame }}>
          <BSNormalBackground style={StyleSheet.absoluteFill} />
          <BSNormalHandle />
        </View>
      </Example>
      <Example name="renderCustomBackdrop">
        <Frame height={160}>
          <BottomSheet
            snapPoints={[80]}
            enableDynamicSizing={false}
            enablePanDownToClose
            backdropComponent={(backdrop) => renderCustomBackdrop(backdrop)}
            backgroundComponent={BSNormalBackground}
            handleComponent={BSNormalHandle}
          >
            <Text style={[styles.dialog, { color: theme.accent }]}>Press beside the sheet</Text>
          </BottomSheet>
        </Frame>
      </Example>
      <Example name="SheetTitle, SettingsBottomSheetTitle, SingleSheetHeader">
        <SheetTitle title="Sheet title" />
        <SheetTitle title="Smaller, in a colour" fontSize={16} textColor={theme.velkor} />
        <SettingsBottomSheetTitle text="Settings title" />
        <SingleSheetHeader title="Without a way out" />
        <SingleSheetHeader title="With a way out, and with a long text beside it" onClose={() => {}} />
      </Example>
      <Example name="SheetFooter, CloseSheetButton">
        <SheetFooter actions={[{ text: 'Cancel' }, { text: 'Buy 0.5 BTC', disabled: true }]} />
        <SheetFooter actions={[{ text: 'Cancel' }, { text: 'Buy 0.5 BTC', loading: true }]} />
        <CloseSheetButton onClose={() => {}} />
      </Example>
    </Examples>
  );
}

/**
 * `part` lets the three buttons share a row equally: in a row 324 wide, two gaps of 12 leave 300,
 * so each gets 100. `dialog` also styles the text in the backdrop example, where its padding
 * matters but its gap has no children to part.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  part: { flex: 1 },
  dialog: { padding: 20, gap: 16 },
});
