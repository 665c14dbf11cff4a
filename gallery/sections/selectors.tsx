/*
 * Shows the components for choosing between options: tabs, sliders, drop-downs, menus and sheets.
 * The state sits in `Selectors` and is often shared by several examples, so a choice made in one
 * shows up in another: `unit` links the title selectors, the drop-down and the scoped form, and
 * `page` links the two kinds of page tabs. Some components report a key, others a value or a
 * position, and the handlers convert where needed. `PairForm` shows which part of a form outlives
 * a change of its subject.
 */
import { Image } from 'expo-image';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { DropDownView } from '@/component/choice/DropDownView';
import { ListButton } from '@/component/choice/ListButton';
import { MenuButton } from '@/component/choice/MenuButton';
import { FormScope, useChoice } from '@/component/form/FormScope';
import { NumberInput } from '@/component/form/number/NumberInput';
import { Card, CardItem } from '@/component/layout/Card';
import { SelectInput } from '@/component/spare/SelectInput';
import { TabBarTop, TabViewPager } from '@/component/spare/tabs';
import { TitleSelector } from '@/component/spare/TitleSelector';
import { useCancelIcon } from '@/component/spare/useCancelIcon';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';
import { PageTabs } from '@/component/tabs/PageTabs';
import { SliderBar, SliderTopBar } from '@/component/tabs/SliderTopBar';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import { TabView } from '@/component/tabs/tabView';
import { Example, Examples } from '../GalleryPage';

/**
 * The `key` is what `onSelect` reports and `mode` stores. The second `SelectInput` has 'geometric'
 * fixed as its value, so that key must remain.
 */
const modes = [
  { key: 'arithmetic', title: 'Arithmetic', desc: 'The grids are equally far apart.' },
  { key: 'geometric', title: 'Geometric', desc: 'Each grid is a fixed percentage above the last.' },
];
/**
 * Key and title are the same word, as in `{ key: 'Orders', title: 'Orders' }`. This shape fits
 * both the tabs of `PageTabs` and the routes of `TabView`. The order matters, because `page` is a
 * position in this list.
 */
const pages = ['Orders', 'Positions', 'History'].map((title) => ({ key: title, title }));
/**
 * Takes the first `count` names, so `names(2)` gives BTC and USDT. There are six; a greater count
 * still returns six, and 0 returns an empty list. USDT comes second, so the initial `unit` is
 * found from a count of 2 upwards.
 */
const names = (count: number) =>
  ['BTC', 'USDT', 'Contracts', 'A longer name', 'ETH', 'SOL']
    .slice(0, count)
    .map((name) => ({ key: name, name }));

/**
 * The second argument of `map` is the position, which becomes the value: Buy is 0 and Sell is 1.
 */
const sides = ['Buy', 'Sell'].map((title, value) => ({ title, value }));

/** Keeps the side, but not the amount, for another pair. */
const PairForm = () => {
  // Kept under the name 'side' by the surrounding `FormScope`, not by this component, so it
  // outlives the remount that a new `key` causes. The form therefore has to be rendered inside a
  // scope. The default of 0 means Buy.
  const [side, setSide] = useChoice('side', 0);
  // Plain component state, which React drops when the `key` changes. After choosing Sell and
  // typing 5 for USDT, a switch to BTC leaves Sell selected and the amount empty.
  const [amount, setAmount] = useState('');
  return (
    <>
      <SliderBar items={sides} value={side} onSelected={setSide} />
      <NumberInput aria-label="Amount" placeholder="Amount" value={amount} onTextChanged={setAmount} />
    </>
  );
};

export default function Selectors() {
  const { accent } = useTheme();
  // Drives both switch bars. Their titles differ, but they share left and right, so pressing one
  // moves the other.
  const [side, setSide] = useState(SwitchTabItem.left);
  // A position, starting at 0. `disabledItems` counts in the same way, so its 2 is the third item,
  // 'Do it yourself'.
  const [part, setPart] = useState(0);
  // The value of an item, not its position: 7 selects the first item and 30 the second. It has to
  // equal one of the values given to the `SliderBar`.
  const [days, setDays] = useState(7);
  // Starts undefined to show the input before a choice. The second input keeps its fixed value but
  // reports to the same setter, so a choice made there appears in the first one.
  const [mode, setMode] = useState<string>();
  // Also the `key` of `PairForm`, so choosing a unit in any of the title selectors or in the
  // drop-down gives that form a fresh start.
  const [unit, setUnit] = useState('USDT');
  // A position in `pages`. `TabView` uses it directly, while `PageTabs` works with keys: 0 is
  // passed as 'Orders', and a press on 'History' is looked up and stored as 2. An unknown key
  // would give -1, for which `pages[page]?.key` is undefined instead of an error.
  const [page, setPage] = useState(0);
  // `useCancelIcon` is a hook although it is called in the middle of the markup. That works
  // because this return is reached on every render; moved into a condition or a callback, the call
  // would break React's rule of a constant hook order.
  return (
    <Examples>
      <Example name="FormScope">
        <TitleSelector items={names(2)} currentKey={unit} onCurrentKeyChanged={setUnit} />
        <FormScope subject={unit}>
          <PairForm key={unit} />
        </FormScope>
      </Example>
      <Example name="TitleSelector">
        <TitleSelector items={names(3)} currentKey={unit} onCurrentKeyChanged={setUnit} />
        <TitleSelector items={names(6)} currentKey={unit} onCurrentKeyChanged={setUnit} />
      </Example>
      <Example name="ListButton">
        <View style={styles.row}>
          <ListButton
            defaultIndex={0}
            items={[{ title: '7 days' }, { title: '30 days' }, { title: '180 days' }]}
            onItemSelect={() => {}}
            icon={ArrowLeftRight}
          />
        </View>
      </Example>
      <Example name="SwitchTabBar">
        <View style={styles.row}>
          <SwitchTabBar
            leftTitle="Geometric"
            rightTitle="Arithmetic"
            value={side}
            onSelected={setSide}
            style={{ width: 180 }}
          />
          <SwitchTabBar
            {...{ height: 22, borderRadius: 4, selectBorderRadius: 2, useAnim: false }}
            leftTitle="%"
            rightTitle="$"
            value={side}
            onSelected={setSide}
            style={{ width: 72 }}
          />
        </View>
      </Example>
      <Example name="PageTabs">
        <PageTabs
          tabs={pages}
          shown={pages[page]?.key}
          onShow={(shown) => setPage(pages.findIndex(({ key }) => key === shown))}
        />
      </Example>
      <Example name="SliderTopBar">
        <SliderTopBar
          items={[{ title: 'AI' }, { title: 'Manual' }, { title: 'Do it yourself' }]}
          index={part}
          onSelected={setPart}
          disabledItems={[2]}
        />
      </Example>
      <Example name="SliderBar">
        <SliderBar
          items={[
            { title: '7 days', value: 7 },
            { title: '30 days', value: 30 },
          ]}
          value={days}
          onSelected={setDays}
        />
      </Example>
      <Example name="SelectInput">
        <SelectInput
          sheetTitle="Grid spacing"
          options={modes}
          value={mode}
          onSelect={setMode}
          snapPoints={[360]}
        />
        <SelectInput
          sheetTitle="Grid spacing"
          options={modes}
          // Shows how a selected option looks.
          value="geometric"
          onSelect={setMode}
          snapPoints={[360]}
        />
      </Example>
      <Example name="DropDownView">
        <View style={{ width: 140, height: 32 }}>
          <DropDownView
            label="Unit"
            dropDownItems={[
              { key: 'USDT', title: 'USDT', onPress: () => setUnit('USDT') },
              { key: 'BTC', title: 'BTC', onPress: () => setUnit('BTC') },
              { key: 'ETH', title: 'ETH', disabled: true },
            ]}
          >
            <Text style={{ color: accent }}>Unit: {unit}</Text>
          </DropDownView>
        </View>
      </Example>
      <Example name="MenuButton">
        <View style={styles.row}>
          <MenuButton text="20x" onPress={() => {}} />
          <MenuButton text="All markets" onPress={() => {}} />
        </View>
      </Example>
      <Example name="NewTabBarItem">
        <View style={styles.row}>
          <NewTabBarItem tabKey="spot" title="Spot" selected />
          <NewTabBarItem tabKey="futures" title="Futures" selected={false} />
        </View>
      </Example>
      <Example name="TabView, TabBarTop">
        <View style={{ height: 120 }}>
          <TabView
            navigationState={{ index: page, routes: pages }}
            onIndexChange={setPage}
            renderTabBar={(bar) => <TabBarTop {...bar} />}
            renderScene={({ route }) => (
              <TabViewPager style={{ padding: 16 }}>
                <Text style={{ color: accent }}>{route.title}</Text>
              </TabViewPager>
            )}
          />
        </View>
      </Example>
      <Example name="useCancelIcon">
        <Image source={useCancelIcon()} contentFit="contain" style={{ width: 84, height: 28 }} />
      </Example>
      <Example name="Card, CardItem">
        <Card>
          <CardItem title="Entry price" subTitle="61,234.50 USDT" />
          <CardItem title="Grids" subTitle="20" />
          <CardItem
            title="A title that takes all the width there is"
            subTitle="12,345,678.90 USDT to 12,345,678.90"
          />
        </Card>
      </Example>
    </Examples>
  );
}

/**
 * Holds layout alone. Colours come from the theme and are set inline in the component.
 */
const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: 8 } });
