/*
 * Shows page, loading, icon, chart and layout components with sample data, several of them in
 * boxes of fixed height that stand in for the space a page would give. Handlers are empty, so
 * chosen values stay as they are. Two examples depend on the running app instead: one prints the
 * current route and its parameters, the other prints its own measurements. Those travel in a
 * circle, from the layout event into a hook's state and back into the text that was measured.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useRouteParams, useSafeRoute } from '@/base/route/routeHooks';
import { useRouteParamsWithProps } from '@/base/spare/navigationHooks';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { CircleChart } from '@/component/drawing/CircleChart';
import { DayChart } from '@/component/drawing/DayChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { IconManager } from '@/component/icon/IconManager';
import { ShareIcon } from '@/component/icon/ShareIcon';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { GlobalHairLineWidth, HorizontalDivider } from '@/component/layout/lines';
import { pxToDp, UiUtils } from '@/component/layout/UiUtils';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FullScreenLoading, LoadingView } from '@/component/loading/LoadingView';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';
import { PageHeader } from '@/component/page/PageHeader';
import {
  Space,
  dp2px,
  px2dp,
  ViewEx,
  useComponentRectangle,
  useComponentSize,
  ShadowRadiusBox,
  WindBlank,
} from '@/component/spare/layout';
import { OverlayView } from '@/component/spare/OverlayView';
import { Example, Examples } from '../GalleryPage';
import { longText, picture, shortText } from '../samples';

/** Includes components from the `spare` folders, which no page uses at present. */
export default function Views() {
  const theme = useTheme();
  // `onSize` is attached to the card in the last example. Until its first layout event the text
  // shows the hook's starting size; the event then renders the page again with the measured one.
  // The padding counts as part of that size.
  const [size, onSize] = useComponentSize();
  // `onPlace` sits on the second text inside the card, not on the card itself. A layout event
  // gives x and y relative to the parent view, so the card's padding of 16 and the line above are
  // part of the position.
  const [{ x, y }, onPlace] = useComponentRectangle();
  // React Native's `Text` doesn't know the app's theme, so plain texts here need the colour passed
  // to them.
  const text = { color: theme.accent };
  // May be absent, hence the optional access to its name further down; React then renders nothing
  // before the colon.
  const route = useSafeRoute();
  // Later keys win: a value from `useRouteParamsWithProps` replaces one of the same name from
  // `useRouteParams`. The literal `{ coin: 'BTC' }` plays the part of the props a page would
  // receive, and the list names the key to look for. With a route parameter `id` of 7, a merged
  // result could read {"id":7,"coin":"BTC"}. The object is new at each render, which is harmless
  // while it is only printed.
  const params = { ...useRouteParams(), ...useRouteParamsWithProps({ coin: 'BTC' }, ['coin']) };
  // Holds gains, losses and a zero, so both charts have to deal with values on either side of the
  // base line. They share these numbers, which makes the two kinds easy to compare. The selection
  // stays at index 3 because `onSelectIndex` does nothing.
  const days = [3, 5, -2, 4, 0, 6, -1];
  // Built inside the component because the colours come from the theme. The values add up to 100,
  // and the texts "60" and "60%" in the charts are typed by hand to match the first slice, so
  // change them together.
  const slices = [
    { value: 60, color: theme.increase },
    { value: 40, color: theme.decrease },
  ];
  // `PageLoadingOrError` gets `isLoading={false}` to show its error state, with a retry handler.
  // The second `CircleChart` has an inner radius of 24 against half its height, 32, which leaves
  // room for a ring; the third has 0 and so no hole. The first three `ShadowRadiusBox` items form
  // one card: rounded at the top, straight in the middle, rounded at the bottom. Their order
  // matters for that, and the `View` around them makes them a single child of `Example`. The
  // overlay is drawn over a text in a box of its own, so there is something behind it to dim.
  return (
    <Examples>
      <Example name="PageHeader">
        <PageHeader title="A title that has more words than a narrow phone has room for" />
      </Example>
      <Example name="EmptyComponent">
        <EmptyComponent text="No orders yet" />
        <EmptyComponent text={shortText} imageScale={0.6} buttonText="Create one" onPress={() => {}} />
        <EmptyComponent drawing="coins" text="A way on" buttonText="Add money" onPress={() => {}} />
        <EmptyComponent text="With a picture" image={{ uri: picture }} />
        <EmptyComponent text="Without a picture" showImage={false} />
      </Example>
      <Example name="PageLoadingOrError">
        <PageLoadingOrError isLoading={false} onRetry={() => {}} />
      </Example>
      <Example name="PageProblemMessage">
        <View style={{ height: 280 }}>
          <PageProblemMessage
            title="No connection"
            text={shortText}
            action={{ title: 'Try again', onPress: () => {} }}
          />
        </View>
      </Example>
      <Example name="LoadingView, FullScreenLoading, LottieLoadingView">
        <View style={{ height: 120 }}>
          <LoadingView tipText="Your orders are on their way" />
        </View>
        <View style={{ height: 160 }}>
          <FullScreenLoading center />
        </View>
        <View style={styles.row}>
          <LottieLoadingView size={12} />
          <LottieLoadingView />
          <LottieLoadingView size={30} color={theme.velkor} />
        </View>
      </Example>
      <Example name="IconCoinMarket">
        <View style={styles.row}>
          <IconCoinMarket target="BTC" size="big" />
          <IconCoinMarket target="ETH3L" isLeverage />
          <IconCoinMarket target="binance" type="market" size="small" />
          <IconCoinMarket target="3L" isLeverage />
          <IconCoinMarket size={24} />
        </View>
        <Text style={text}>{IconManager.getCoinIconUri('BTC.SWAP')}</Text>
      </Example>
      <Example name="HorizontalTips">
        <HorizontalTips text="Deposits of this coin are paused" />
        <HorizontalTips
          text={shortText}
          buttonText="See why"
          onButtonPress={() => {}}
          closeButtonPress={() => {}}
        />
      </Example>
      <Example name="DayChart">
        <DayChart kind="bars" label="Profits" values={days} chosen={3} onSelectIndex={() => {}} />
        <DayChart kind="line" label="Balance" values={days} chosen={3} onSelectIndex={() => {}} />
      </Example>
      <Example name="CircleChart">
        <View style={styles.row}>
          <CircleChart pieData={slices} contextText="60" />
          <CircleChart pieData={slices} height={64} innerRadius={24} contextText="60%" fontSize={14} />
          <CircleChart pieData={slices} height={64} innerRadius={0} reversal />
        </View>
      </Example>
      <Example name="ShareIcon">
        <View style={[styles.row, { backgroundColor: theme.velkor, padding: 8 }]}>
          <ShareIcon />
        </View>
      </Example>
      <Example name="ShadowRadiusBox">
        <View>
          <ShadowRadiusBox topRadius style={styles.box}>
            <Text style={text}>First</Text>
          </ShadowRadiusBox>
          <ShadowRadiusBox style={styles.box}>
            <Text style={text}>Second</Text>
          </ShadowRadiusBox>
          <ShadowRadiusBox bottomRadius shadowColor={theme.velkor} style={styles.box}>
            <Text style={text}>Third</Text>
          </ShadowRadiusBox>
          <ShadowRadiusBox hasBorder={false} style={styles.box}>
            <Text style={text}>Without a border</Text>
          </ShadowRadiusBox>
        </View>
      </Example>
      <Example name="WindBlank, HorizontalDivider, Space">
        <View>
          <WindBlank size="lg">
            <Text style={text}>Fee</Text>
            <Text style={text}>0.1%</Text>
          </WindBlank>
          <HorizontalDivider />
          <HorizontalDivider style={{ height: 4 * GlobalHairLineWidth, marginVertical: 8 }} />
          <WindBlank>
            <View style={styles.row}>
              <Text style={text}>Left</Text>
              <Space width={30} />
              <Text style={text}>Right</Text>
            </View>
          </WindBlank>
        </View>
      </Example>
      <Example name="OverlayView">
        <View style={{ height: 120 }}>
          <Text style={text}>{longText}</Text>
          <OverlayView modal overlayOpacity={0.3} innerStyle={{ padding: 32 }}>
            <VButton text="In front" />
          </OverlayView>
        </View>
      </Example>
      <Example name="UiUtils, pxToDp">
        <View style={{ width: UiUtils.autoWidth(200), height: pxToDp(24), backgroundColor: theme.velkor }} />
      </Example>
      <Example name="useSafeRoute, useRouteParams, useRouteParamsWithProps">
        <Text style={text}>
          {route?.name}: {JSON.stringify(params)}
        </Text>
      </Example>
      <Example name="ViewEx, useComponentSize, useComponentRectangle, px2dp, dp2px">
        <ViewEx onLayout={onSize} style={[styles.card, { backgroundColor: theme.bgSub }]}>
          <Text style={text}>
            {Math.round(size.width)} × {Math.round(size.height)}, {dp2px(size.width)} px
          </Text>
          <Text style={text} onLayout={onPlace}>
            At {Math.round(x)}, {Math.round(y)}; 30 px are {px2dp(30)}
          </Text>
        </ViewEx>
      </Example>
    </Examples>
  );
}

/**
 * Created once, outside the component, where no theme is at hand; theme colours are therefore
 * added in style arrays next to these. `row` centres its children vertically, which lines up icons
 * and loaders of different sizes. Changing the padding or gap of `card` also changes the numbers
 * printed in the measuring example.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  box: { padding: 16 },
  card: { padding: 16, gap: 4, borderRadius: 12 },
});
