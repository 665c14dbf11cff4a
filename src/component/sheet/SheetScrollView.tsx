import { createContext, type ReactNode, useContext } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

type RenderScrollView = (props: ScrollViewProps & { children: ReactNode }) => ReactNode;

/** Renders a `SheetScrollView`. Draggable sheets replace it by their library's scroll view, so that only they load that one. */
export const SheetScroll = createContext<RenderScrollView>((props) => <ScrollView {...props} />);

/** Scroll view for the content of a sheet. */
export const SheetScrollView = ({ children, ...props }: ScrollViewProps) =>
  useContext(SheetScroll)({ ...props, children });
