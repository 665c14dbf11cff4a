import { createContext, type ReactNode, useContext } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

type RenderScrollView = (props: ScrollViewProps & { children: ReactNode }) => ReactNode;

/** Renders the scroll view. Draggable sheets replace it, so that pages needn't load their library. */
export const SheetScroll = createContext<RenderScrollView>((props) => <ScrollView {...props} />);

/** Scroll view for the content of a sheet. */
export const SheetScrollView = ({ children, ...props }: ScrollViewProps) =>
  useContext(SheetScroll)({ ...props, children });
