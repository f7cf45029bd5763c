package com.tovi.backoffice.network

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientFactory
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import java.io.IOException
import java.net.Inet6Address
import java.net.InetAddress
import java.net.ProtocolException
import java.net.Socket
import java.net.SocketTimeoutException
import java.util.concurrent.TimeUnit
import okhttp3.ConnectionPool
import okhttp3.Dispatcher
import okhttp3.Dns
import okhttp3.Interceptor
import okhttp3.OkHttpClient
import okhttp3.Protocol
import okhttp3.Response

/** Sets how the app's calls are sent, before anything can send one. */
class NetworkPackage : Package {
  override fun createApplicationLifecycleListeners(context: Context): List<ApplicationLifecycleListener> =
    listOf(
      object : ApplicationLifecycleListener {
        override fun onCreate(application: Application) = OkHttpClientProvider.setOkHttpClientFactory(Clients)
      }
    )
}

/** They have no cache, which would keep customers' data after the sign-out. */
internal object Clients : OkHttpClientFactory {
  override fun createNewNetworkModuleClient(): OkHttpClient {
    // Otherwise only five calls run at once, and a few slow reports would hold up all others.
    val calls = Dispatcher().apply { maxRequestsPerHost = 10 }
    val connections = ConnectionPool(10, 5, TimeUnit.MINUTES)
    return OkHttpClientProvider.createClientBuilder()
      .dispatcher(calls)
      .connectionPool(connections)
      // Without this limit a call would wait at a server that can't be reached, and never try its next address.
      .connectTimeout(10, TimeUnit.SECONDS)
      // An aborted call closes its connection. One of HTTP/2 would stay: if it died when the phone changed from Wi-Fi to
      // mobile data, no call would get an answer for a quarter of an hour.
      .protocols(listOf(Protocol.HTTP_1_1))
      .dns(IPv4First)
      .addInterceptor(FreshConnections(connections))
      .addNetworkInterceptor(SentOnce)
      .build()
  }
}

/** Behind many routers IPv6 leads nowhere. A call would try it first, and wait there. */
internal object IPv4First : Dns {
  override fun lookup(hostname: String): List<InetAddress> =
    Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/** In milliseconds: for so long after an answer, the connections that wait for their next call count as alive. */
private const val TRUST = 20_000

/** Connections die silently when the phone sleeps or changes its network. If one has failed, so have the others. */
private class FreshConnections(private val connections: ConnectionPool) : Interceptor {
  /** By the clock that goes on while the phone sleeps. */
  @Volatile private var answeredAt = 0L

  override fun intercept(chain: Interceptor.Chain): Response {
    if (System.currentTimeMillis() - answeredAt > TRUST) connections.evictAll()
    try {
      return chain.proceed(chain.request()).also { answeredAt = System.currentTimeMillis() }
    } catch (error: IOException) {
      connections.evictAll()
      throw error
    }
  }
}

/**
 * When a connection breaks before the answer comes, the library would send the call again without a word, and the server
 * might carry it out twice. Only after this kind of failure it doesn't. For some GETs that matters, too:
 * src/core/server/transport.ts says so behind a "#", which isn't sent.
 */
private object SentOnce : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    if (request.method == "GET" && request.url.fragment != "once") return chain.proceed(request)
    val socket = chain.connection()?.socket()
    if (socket != null && isLeft(socket)) {
      socket.close()
      return chain.proceed(request) // fails before anything is sent, so the library takes another connection
    }
    try {
      return chain.proceed(request)
    } catch (error: IOException) {
      throw ProtocolException(error.message).initCause(error)
    }
  }

  /**
   * Whether the server has closed the connection, as it does after some idle seconds. One of HTTP/2 must not be asked like
   * this: the byte that is read would be missing in the answer to another call.
   */
  private fun isLeft(socket: Socket): Boolean {
    val timeout = socket.soTimeout
    try {
      socket.soTimeout = 1
      socket.getInputStream().read()
      return true
    } catch (error: SocketTimeoutException) {
      return false // it is open, and has nothing to say
    } catch (error: IOException) {
      return true
    } finally {
      if (!socket.isClosed) socket.soTimeout = timeout
    }
  }
}
