package app.vokari

import com.facebook.react.modules.network.NetworkingModule
import java.io.IOException
import java.net.Socket
import java.net.SocketTimeoutException
import okhttp3.Protocol
import okhttp3.Request
import okhttp3.RequestBody
import okio.BufferedSink

/**
 * Where a line breaks off before the answer, Android's client sends a POST again by itself, and what it sets or pays is
 * there twice. It sends no body again that can be read only once.
 *
 * It also relied on that where the other side had closed a line while nobody used it, which it sees by itself only after
 * ten seconds. Such a line is passed over here, before anything has left.
 */
fun sendOnce() = NetworkingModule.setCustomClientBuilder { client ->
  client.addInterceptor { chain ->
    val request = chain.request().readOnce()
    repeat(5) { // as many unused lines are kept
      try {
        return@addInterceptor chain.proceed(request)
      } catch (_: ClosedLine) {}
    }
    chain.proceed(request)
  }
  client.addNetworkInterceptor { chain ->
    val line = chain.connection()
    // By HTTP/2 the client always listens, and knows.
    if (chain.request().body != null && line?.protocol() == Protocol.HTTP_1_1 && line.socket().hasEnded()) {
      throw ClosedLine()
    }
    chain.proceed(chain.request())
  }
}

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
