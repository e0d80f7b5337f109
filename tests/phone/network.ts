import { File } from 'expo-file-system';
import { DeviceEventEmitter, NativeModules, Platform } from 'react-native';

// Replaces the native module behind React Native's `XMLHttpRequest`. It also reads the files of a form.

type Part = { fieldName: string; string?: string; uri?: string; name?: string; type?: string };
type Data = { string?: string; formData?: Part[] };
type NetworkRequest = { method: string; url: string; headers: Record<string, string>; data: Data };

/** The original `fetch` of Node, which `tests/environment.js` has saved. */
export const { nodeFetch } = globalThis as unknown as { nodeFetch: typeof fetch };
const { FormData: NodeForm, Blob: NodeBlob } = globalThis;

function bodyOf({ string, formData }: Data) {
  if (!formData) return string;
  const form = new NodeForm();
  for (const { fieldName, string: text, uri, name, type } of formData) {
    if (uri) form.append(fieldName, new NodeBlob([new Uint8Array(new File(uri).bytesSync())], { type }), name);
    else form.append(fieldName, text ?? '');
  }
  return form;
}

let pendingRequests = 0;
/** True if the back end has answered all requests, also those that the app has aborted. */
export const isQuiet = () => pendingRequests === 0;
const countedFetch: typeof fetch = (...request) => {
  pendingRequests++;
  return nodeFetch(...request).finally(() => pendingRequests--);
};

/** The ids of the requests that the app has not aborted. */
const active = new Set<number>();

async function send(id: number, { method, url, headers, data }: NetworkRequest) {
  active.add(id);
  const emit = (event: string, ...details: unknown[]) =>
    active.has(id) && DeviceEventEmitter.emit(event, [id, ...details]);
  try {
    const response = await countedFetch(url, { method, headers, body: bodyOf(data) });
    const text = await response.text();
    emit('didReceiveNetworkResponse', response.status, Object.fromEntries(response.headers), response.url);
    emit('didReceiveNetworkData', text);
    emit('didCompleteNetworkResponse', null, false);
  } catch (failure) {
    emit('didCompleteNetworkResponse', String(failure), false);
  }
  active.delete(id);
}

let lastId = 0;
/** React Native calls it with other arguments on iOS, where the module chooses the id. */
const sendRequest =
  Platform.OS === 'ios'
    ? (request: NetworkRequest, onStarted: (id: number) => void) => {
        onStarted(++lastId);
        void send(lastId, request);
      }
    : (method: string, url: string, id: number, headers: [string, string][], data: Data) =>
        void send(id, { method, url, headers: Object.fromEntries(headers), data });
NativeModules.Networking = { sendRequest, abortRequest: (id: number) => void active.delete(id) };

// The app needs React Native's own classes: Node has another `FormData`, and no `XMLHttpRequest`.
for (const name of ['FormData', 'XMLHttpRequest']) {
  Object.assign(globalThis, { [name]: jest.requireActual(`react-native/Libraries/Network/${name}`).default });
}
