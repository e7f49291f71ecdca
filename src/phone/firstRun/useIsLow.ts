import { useWindowDimensions } from 'react-native';

/** A phone that lies on its side has no room for much below each other. */
export const useIsLow = () => useWindowDimensions().height < 480;
