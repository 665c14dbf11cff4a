// The kit as screens take it. `RadioButton` is the bordered option and `Radio` the list of answers; the app's older
// radio buttons stand in `component/choice/RadioGroup`.
export { ActionSheetFooter } from '@/component/alert/ActionSheetFooter';
export { useAdjustTextSheet } from '@/component/alert/AdjustTextSheet';
export { Alert, AlertOb, SingleAlert } from '@/component/alert/Alert';
export { AlertBaseContainer } from '@/component/alert/AlertBaseContainer';
export { commonAlertShow, CommonAlertSheet, destroy } from '@/component/alert/commonAlert';
export { CommonAlertPage } from '@/component/alert/CommonAlertPage';
export { keyboardDismiss } from '@/component/alert/keyboardDismiss';
export { LinkAlertView } from '@/component/alert/LinkAlertView';
export { NormalAlert } from '@/component/alert/NormalAlert';
export { SecondEnterAlert } from '@/component/alert/SecondEnterAlert';
export { SelectorSheet } from '@/component/alert/SelectorSheet';
export { useConfirmSheet, useSingleAlertSheet, useTooltipSheet } from '@/component/alert/sheetAlerts';
export { ShowRootBannerAlert } from '@/component/alert/ShowRootBannerAlert';
export {
  ShowRootSheet,
  ShowRootSheetCheckAlert,
  ShowRootSheetLinkAlert,
  ShowRootSheetSingleAlert,
} from '@/component/alert/ShowRootSheet';
export { ShowRootView } from '@/component/alert/ShowRootView';
export { SingleAlertView } from '@/component/alert/SingleAlertView';
export { SingleCheckView } from '@/component/alert/SingleCheckView';
export { BannerStackComponent, type InAppBanner } from '@/component/banner/BannerStackComponent';
export { BackToTopButton } from '@/component/button/BackToTopButton';
export { TouchableOpacity } from '@/component/button/TouchableOpacity';
export { VButton, VButtonType } from '@/component/button/VButton';
export { CheckBox } from '@/component/choice/CheckBox';
export { CheckBoxItem } from '@/component/choice/CheckBoxItem';
export { Radio, SheetRadioGroup } from '@/component/choice/ChoiceList';
export { PressableOpacity } from '@/component/choice/PressableOpacity';
export { SelectText } from '@/component/choice/SelectText';
export { VelkorSwitch } from '@/component/choice/VelkorSwitch';
export { useEffectOnce, useInterval } from '@/component/hooks/timing';
export { IconCoinMarket } from '@/component/icon/IconCoinMarket';
export { IconManager } from '@/component/icon/IconManager';
export { ShareIcon } from '@/component/icon/ShareIcon';
export { useComponentRectangle, useComponentSize } from '@/component/layout/measure';
export { OverlayView } from '@/component/layout/OverlayView';
export { Space } from '@/component/layout/Space';
export { dp2px, px2dp, pxToDp, UiUtils } from '@/component/layout/UiUtils';
export { RefreshFlatList } from '@/component/list/RefreshFlatList';
export { RefreshList } from '@/component/list/RefreshList';
export { RefreshState, ReqBaseType } from '@/component/list/RefreshState';
export { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
export { BackPressSheetContainer } from '@/component/sheet/BackPressSheetContainer';
export { useAppCenterSheet } from '@/component/sheet/centerSheet';
export { CheckItemSheet, CheckItemView } from '@/component/sheet/CheckItemSheet';
export { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
export { SettingsBottomSheetTitle, SheetTitle, SingleSheetHeader } from '@/component/sheet/SheetTitle';
export { SingleBottomSheetModal, type SingleSheet } from '@/component/sheet/SingleBottomSheetModal';
export { CloseSheetButton, SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
export { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
export { AutoFitText, getFitFontSize } from '@/component/text/AutoFitText';
export { returnByTheme, StyleUtils, transparentColor, useStyleCreator } from '@/component/text/colors';
export { CurrencyText } from '@/component/text/CurrencyText';
export { CustomText } from '@/component/text/CustomText';
export { FontText } from '@/component/text/FontText';
export {
  getDecimalSeparator,
  padNumber,
  toFullWidthDigits,
  toNonExponential,
  useNumberFormatter,
} from '@/component/text/numberTexts';
export { usePriceChange } from '@/component/text/usePriceChange';
export { getVolatileTextStyle, VolatileText } from '@/component/text/VolatileText';
export { VText } from '@/component/text/VText';
export { CircleChart } from '@/component/view/CircleChart';
export { EmptyComponent } from '@/component/view/EmptyComponent';
export { GlobalHairLineWidth, HorizontalDivider, ShadowRadiusBox, WindBlank } from '@/component/view/lines';
export { FullScreenLoading, LoadingView } from '@/component/view/LoadingView';
export { LottieLoadingView } from '@/component/view/LottieLoadingView';
export { useRouteParams, useRouteParamsWithProps, useSafeRoute } from '@/base/route/routeHooks';
export { ViewEx } from '@/component/layout/ViewEx';
export { BSNormalBackground, BSNormalHandle, renderCustomBackdrop } from '@/component/sheet/sheetPieces';
export { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
export { momentDateFormatYearMinutes } from '@/component/text/momentDate';
export { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
export { showErrorToast, toast, toastBottom, toastError, toastPosition } from '@/component/toast/toast';
export { useCancelIcon } from './cancelIcon/useCancelIcon';
export { Card, CardItem } from './card/Card';
export { NavigationHeader } from './header/NavigationHeader';
export { NavigationBackView, NavigationRight, NavigationRightClose } from './header/NavigationParts';
export { ClearInput } from './input/ClearInput';
export { CustomInput } from './input/CustomInput';
export { LabelInput } from './input/LabelInput';
export { LabelInput2 } from './input/LabelInput2';
export { NumberInput } from './input/NumberInput';
export { NumberInputParseValue, regPos } from './input/parseNumberInput';
export { useTextInputStyle } from './input/useTextInputStyle';
export { ValidateInput } from './input/ValidateInput';
export { DropDownView } from './selector/DropDownView';
export { MenuButton } from './selector/MenuButton';
export { SelectInput } from './selector/SelectInput';
export { SliderBar, SliderTopBar } from './selector/SliderTopBar';
export { SwitchTabBar, SwitchTabItem } from './selector/SwitchTabBar';
export { NewTabBarItem, TabBarTop, TabView, TabViewPager } from './selector/tabView';
export { TitleSelector } from './selector/TitleSelector';
export { Ball } from './slider/Ball';
export {
  LineHeight,
  LineHeightSmaller,
  SliderBigBallSize,
  SliderDefaultStep,
  SliderSmallBallSize,
  SliderSmallerBallSize,
  SliderTipHeight,
  SliderTipWidth,
} from './slider/sizes';
export { SliderMarkItem, SliderMarkView, SliderPercentView } from './slider/SliderMarks';
export { LeverageSlider, SliderV2, type SliderV2Props, SliderV3 } from './slider/sliders';
export { TradeSlider, TradeSliderType, TradeSliderV2 } from './slider/TradeSlider';
export { AlertIfUserNeedSubmitText } from './trade/AlertIfUserNeedSubmitText';
export { DottedUnderlineText } from './trade/DottedUnderlineText';
export { RadioButton } from './trade/OptionButton';
export { TradeButton } from './trade/TradeButton';
export { useRxCheckableModal } from './trade/useRxCheckableModal';
