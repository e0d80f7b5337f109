package app.vokari

import com.facebook.react.modules.network.NetworkingModule
import com.facebook.react.modules.network.OkHttpClientProvider
import java.io.IOException
import java.net.Socket
import java.net.SocketTimeoutException
import java.util.concurrent.TimeUnit
import okhttp3.OkHttpClient
import okhttp3.Protocol
import okhttp3.Request
import okhttp3.RequestBody
import okio.BufferedSink

/** Before anything else asks for a client: requests, pictures and the live channel all take theirs from here. */
fun sendOnce() {
  OkHttpClientProvider.setOkHttpClientFactory(::doubtingClient)
  NetworkingModule.setCustomClientBuilder(::sendOnceBy)
}

/**
 * React Native's own sets no limits. All requests share one line, and one that was dropped without a word was then used
 * for a quarter of an hour; an address that is silent hid the next one of its host. It also kept answers in the clear.
 */
private fun doubtingClient(): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    .connectTimeout(8, TimeUnit.SECONDS)
    .readTimeout(2, TimeUnit.MINUTES) // on a slow line a picture waits for all of those before it
    .build()

/**
 * Where a line breaks off before the answer, Android's client sends a POST again by itself, and what it sets or pays is
 * there twice. It sends no body again that can be read only once.
 *
 * It also relied on that where the other side had closed a line while nobody used it, which it sees by itself only after
 * ten seconds. Such a line is passed over here, before anything has left.
 */
private fun sendOnceBy(client: OkHttpClient.Builder) {
  var mayHaveLeft = false // each request has a client of its own
  client.build().dispatcher.maxRequestsPerHost = 20 // of five slow uploads all others had to wait for one
  client.addInterceptor { first ->
    // Less than the app's own limit, or the line would not be doubted. What is sent may take minutes: a charge does.
    val chain = first.withReadTimeout(if (first.request().method == "GET") 25 else 0, TimeUnit.SECONDS)
    val request = chain.request().readOnce()
    try {
      repeat(5) { // as many unused lines are kept
        try {
          return@addInterceptor chain.proceed(request)
        } catch (_: ClosedLine) {}
      }
      chain.proceed(request)
    } catch (failure: IOException) {
      throw if (mayHaveLeft || request.body == null) failure else IOException(NOTHING_LEFT, failure)
    }
  }
  client.addNetworkInterceptor { chain ->
    val line = chain.connection()
    // What has not arrived when a line is left must not arrive later: the app has looked for it by then.
    line?.socket()?.setSoLinger(true, 0)
    // By HTTP/2 the client always listens, and knows.
    if (chain.request().body != null && line?.protocol() == Protocol.HTTP_1_1 && line.socket().hasEnded()) {
      throw ClosedLine()
    }
    mayHaveLeft = true
    chain.proceed(chain.request())
  }
}

/** No line was found, so nobody needs to look for what was posted. `src/core/api/request.ts` knows it by these words. */
private const val NOTHING_LEFT = "Nothing has left"

private class ClosedLine : IOException("The line was closed")

private fun Request.readOnce(): Request {
  val whole = body ?: return this
  val body = object : RequestBody() {
    override fun contentType() = whole.contentType()
    override fun contentLength() = whole.contentLength()
    override fun writeTo(sink: BufferedSink) = whole.writeTo(sink)
    override fun isOneShot() = true
  }
  return newBuilder().method(method, body).build()
}

/** Before a request there is nothing to read but the end. */
private fun Socket.hasEnded(): Boolean =
  try {
    val usual = soTimeout
    soTimeout = 1
    try {
      getInputStream().read()
      true
    } catch (_: SocketTimeoutException) {
      false
    } finally {
      soTimeout = usual
    }
  } catch (_: IOException) {
    true
  }
