// For tests: an app with the screens of one kind. The tests check what a person sees and what the server gets, so they
// hold whatever the machine is made of.
import { NavigationContainer, type ParamListBase, StackActions } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, cleanupAsync, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { draftFileName } from '@/core/drafts';
import { container } from '@/core/navigation';
import { Portal, readLayers } from '@/core/overlay';
import { type PermissionFlag, setUserPermissionList } from '@/core/rights/permission';
import { permissionFlags } from '@/core/rights/permissionFlags';
import { fakeServer, type Replies, type SentCall } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { Text } from '@/kit';
import { Root } from '@/kit/Root';
import { files } from '@/platform/files';
import type { Doc, DocumentKind, Line } from '../description';
import { documentsOf } from '../open/documentsOf';
import { Result } from '../page/Result';
import { screensOf } from '../screensOf';

const Stack = createNativeStackNavigator<ParamListBase>();
const screenOf =
  (draw: (parameters: never) => ReactElement) =>
  ({ route }: { route: { params?: object } }) =>
    draw((route.params ?? {}) as never);
let flushDrafts = async (): Promise<void> => undefined;
/** Restarts the app: nothing is open, but drafts are still there. */
export async function startApp<D extends Doc, L extends Line>(kind: DocumentKind<D, L>): Promise<void> {
  await cleanupAsync();
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }); // React may also draw outside of `act`
  for (const { key } of readLayers()) Portal.remove(key);
  const of = documentsOf<D, L>(kind);
  flushDrafts = of.drafts.flush;
  const { Form, Goods, Line: Editor, List, Page } = screensOf<D, L>(of);
  const { add = 'add', list, page } = kind.routes;
  const screens = {
    main: () => <Text>首页</Text>,
    [list]: List,
    [add]: Form,
    [page]: Page,
    [kind.lines.routes.goods]: Goods,
    [kind.lines.routes.line]: Editor,
    result: Result,
  };
  render(
    <Root>
      <NavigationContainer ref={container} onUnhandledAction={() => undefined}>
        <Stack.Navigator>
          {Object.entries(screens).map(([name, draw]) => (
            <Stack.Screen key={name} name={name} component={screenOf(draw)} />
          ))}
        </Stack.Navigator>
      </NavigationContainer>
    </Root>,
  );
}
export const go = (route: string, parameters?: object): void =>
  act(() => container.dispatch(StackActions.push(route, parameters)));

/** The person who writes the documents. */
export const AUTHOR = '沈佳宜';
interface Given {
  replies?: Replies;
  /** The drafts that the phone has; absent: none. */
  drafts?: Record<string, object>;
  /** What this person may not do. */
  not?: PermissionFlag[];
}
/** Somebody of store 7 opens a screen. Gives what the server was sent. */
export async function visit<D extends Doc, L extends Line>(
  kind: DocumentKind<D, L>,
  route: string,
  parameters: object,
  { replies = {}, drafts = {}, not = [] }: Given = {},
): Promise<SentCall[]> {
  await flushDrafts(); // of the test before
  for (const name of await files.names()) await files.remove(name);
  const userDetails = { id: '1', username: '', full_name: AUTHOR, phone: '' };
  store.dispatch(login({ ...nobody, access_token: 'a', location_id: '7', location_name: '店', userDetails }));
  for (const [name, draft] of Object.entries(drafts)) await files.write(draftFileName(name), JSON.stringify(draft));
  const allowed = Object.entries(permissionFlags).filter(([flag]) => !not.includes(flag as PermissionFlag));
  setUserPermissionList(allowed.map(([, [code, operation]]) => `${code}@${operation}`));
  const server = fakeServer(replies);
  await startApp(kind);
  go(route, parameters);
  return server;
}
/** As soon as it is there. */
export const press = (name: string | RegExp, role: 'button' | 'menuitem' = 'button'): Promise<void> =>
  waitFor(() => fireEvent.press(screen.getByRole(role, { name })));
