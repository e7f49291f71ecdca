import { useNavigation } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { ErrorBoundary } from './ErrorBoundary';

type RouteProps = { route: { params?: object } };

/** A page as the navigation knows it: what it was opened with becomes its props, and a fault stays in it. */
export const asScreen = (Page: ComponentType<never>) =>
  function Screen({ route }: RouteProps) {
    const { goBack } = useNavigation();
    const Drawn = Page as ComponentType<object>;
    return (
      <ErrorBoundary onBack={goBack}>
        <Drawn {...route.params} />
      </ErrorBoundary>
    );
  };
